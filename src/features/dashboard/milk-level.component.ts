/*
 * Looks up a level in a table and shows its drawing, with its name as text. The name is also the
 * icon's class, which picks the colour. Without `isNamed` the text is still rendered, but with the
 * class `unseen`.
 */
import { Component, computed, input } from '@angular/core';

import { type Drawing } from '@/components/icon/drawings';
import { IconComponent } from '@/components/icon/icon.component';

import { type MilkLevel } from './milk-figures';

/**
 * Each name needs a class of the same spelling in the styles below, or its icon loses its colour.
 * A level that isn't in this table draws nothing.
 */
const marks: Record<string, { name: string; drawing: Drawing } | undefined> = {
  A: { name: 'Alert', drawing: 'M12 4 2.5 20h19zM12 10v4m0 3v.01' },
  G: { name: 'Grade', drawing: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18zm0 4.5v5m0 3.5v.01' },
  M: { name: 'Average', drawing: 'M4 14c2.5-6 5.5-5 8-2s5.5 4 8-2' },
};

/** The mark beside a milk figure. Its name is only visible if `isNamed` is set. */
@Component({
  selector: 'app-milk-level',
  imports: [IconComponent],
  template: `
    @if (mark(); as mark) {
      <app-icon [class]="mark.name" [drawing]="mark.drawing" />
      <span [class.unseen]="!isNamed()">{{ mark.name }}</span>
    }
  `,
  styles: `
    :host {
      --icon: var(--icon-small);
      display: flex;
      align-items: center;
      gap: var(--gap-1);
    }
    .Alert {
      color: var(--warning-ink);
    }
    .Grade {
      color: var(--danger-ink);
    }
    .Average {
      color: var(--ink-soft);
    }
  `,
})
export class MilkLevelComponent {
  readonly level = input.required<MilkLevel>();
  readonly isNamed = input(false);
  protected readonly mark = computed(() => marks[this.level()]);
}
