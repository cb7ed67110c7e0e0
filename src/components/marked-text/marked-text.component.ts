import { Component, computed, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { Markup, type Message, type Run } from '@/core/texts/markup';

/** Allows line breaks after a slash: "Vaccines/Vitamins/Hormones" */
const longNames = /([a-z]{4}\/)([a-z]{4})/gi;

/** The one renderer of short marked-up texts: `<app-marked-text class="title" [text]="message" />`. */
@Component({
  selector: 'app-marked-text',
  imports: [IconComponent],
  // Plain texts, by far the most in a list, need no elements of their own. A line break here would show as a blank.
  // prettier-ignore
  template: `{{ plain() }}@for (run of runs(); track $index) {
    @if (run.drawing) {
      <app-icon [class]="run.ink && 'ink-' + run.ink" [drawing]="run.drawing" />
    }
    @if (run.link) {
      <a target="_blank" rel="noopener" [href]="run.link">{{ run.text }}</a>
    } @else {
      <span
        [class.bold]="run.bold"
        [class.italic]="run.italic"
        [class.raised]="run.raised"
        [class.small]="run.small"
        [class.unseen]="run.drawing"
      >{{ run.text }}</span>
    }
  }`,
  styles: `
    :host {
      white-space: pre-line;
    }
    app-icon {
      --icon: 1.2em;
      display: inline-block;
      vertical-align: -0.2em;
    }
    .bold {
      color: var(--bold, inherit);
      font-weight: 700;
    }
    .italic {
      font-style: italic;
    }
    .raised {
      font-size: 0.7em;
      vertical-align: super;
      line-height: 0;
    }
    .small {
      font-size: 0.85em;
      font-weight: 400;
    }
  `,
})
export class MarkedTextComponent {
  readonly text = input.required<Message | undefined>();
  protected readonly plain = computed(() => {
    const text = this.text();
    // In a record from the server, a text may be a number.
    return text instanceof Markup ? '' : String(text ?? '').replace(longNames, '$1\u200b$2');
  });
  protected readonly runs = computed(() => {
    const text = this.text();
    return text instanceof Markup ? joinBlanks(text.runs) : [];
  });
}

/** Browsers keep a blank that stands alone from screen readers: "Dairy Blend 16 640 kg" would be heard as "16640". */
function joinBlanks(runs: readonly Run[]): Run[] {
  const joined: Run[] = [];
  for (const run of runs) {
    const before = joined.at(-1);
    const isJoined = /^ +$/.test(run.text) && before && !before.drawing && !before.link;
    if (isJoined) joined[joined.length - 1] = { ...before, text: before.text + run.text };
    else joined.push(run);
  }
  return joined;
}
