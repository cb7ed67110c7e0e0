import { Component, computed, input } from '@angular/core';

import { Markup, type Message } from '@/core/texts/markup';

/** The one renderer of short marked-up texts: `<app-marked-text [text]="message" />`. */
@Component({
  selector: 'app-marked-text',
  template: `@for (run of runs(); track $index) {
    <span [class.bold]="run.bold" [class.italic]="run.italic" [class.raised]="run.raised">{{
      run.text
    }}</span>
  }`,
  styles: `
    :host {
      white-space: pre-line;
    }
    .bold {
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
  `,
})
export class MarkedTextComponent {
  readonly text = input.required<Message | undefined>();
  protected readonly runs = computed(() => {
    const text = this.text();
    return text instanceof Markup ? text.runs : [{ text: text ?? '' }];
  });
}
