/*
 * Turns a status text into a round icon. The text looks up a tone and a drawing; the tone becomes
 * the class of the host, which sets the colours, and the drawing goes to the icon component.
 */
import { Component, computed, input } from '@angular/core';

import { type Drawing, drawings } from '@/components/icon/drawings';
import { IconComponent } from '@/components/icon/icon.component';

/**
 * Shared by two statuses that differ only in tone.
 */
const minus = 'M6 12h12';
/**
 * The keys have to match the server's texts exactly, including capitals.
 */
const icons: Record<string, { tone: string; drawing: Drawing }> = {
  '': { tone: 'unknown', drawing: minus },
  'To be Completed': { tone: 'todo', drawing: minus },
  Completed: { tone: 'done', drawing: drawings.check },
  'Pending Verification': { tone: 'pending', drawing: drawings.sync },
  'Verified Incomplete': { tone: 'failed', drawing: 'M12 5v9m0 5v.01' },
};

/** The icon of a pillar's status. A status that the app doesn't know has none. */
@Component({
  selector: 'app-plx-status-icon',
  imports: [IconComponent],
  host: { '[class]': 'icon()?.tone' },
  template: `<app-icon [drawing]="icon()?.drawing" />`,
  styles: `
    :host {
      --icon: var(--icon-small);
      display: grid;
      place-items: center;
      flex: none;
      width: 32px;
      height: 32px;
      border-radius: 50%;
      color: var(--light);
    }
    :host(.unknown) {
      background: var(--disabled);
      color: var(--ink-soft);
    }
    :host(.todo) {
      background: var(--warning);
      color: var(--ink);
    }
    :host(.done) {
      background: var(--secondary-deep);
    }
    :host(.pending) {
      background: var(--primary-ink);
    }
    :host(.failed) {
      background: var(--danger-ink);
    }
  `,
})
export class PlxStatusIconComponent {
  readonly statusText = input<string>();
  /**
   * No status at all uses the entry for '', a muted dash. A text without an entry gives
   * `undefined` despite the declared type, hence the `?.` where the icon is read; the host then
   * keeps its size but has no background.
   */
  protected readonly icon = computed(() => icons[this.statusText() ?? '']);
}
