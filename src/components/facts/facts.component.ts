import { Component, computed, input } from '@angular/core';

import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type Message } from '@/core/texts/markup';

/** Facts that share a line: label and value. A fact without a value isn't shown. */
export type FactLine = Readonly<Record<string, Message | number | null | undefined>>;

/**
 * What a record says, label over value:
 * `[{ Disease: 'Mastitis' }, { Doses: 3, 'Amount/Dose': '2 tubes', 'Dose Interval': '12 Hours' }]`
 *
 * Lines with the same labels are shown as a table:
 * `paddocks.map(({ name, covered }) => ({ 'Paddock Number/Name': name, Coverage: covered }))`
 */
@Component({
  selector: 'app-facts',
  imports: [MarkedTextComponent],
  template: `
    @for (line of shown(); track $index) {
      <dl [class.more]="line.isMore">
        @for (fact of line.facts; track fact.label) {
          <div>
            <dt [class.unseen]="line.isMore">{{ fact.label }}</dt>
            <dd><app-marked-text [text]="fact.value" /></dd>
          </div>
        }
      </dl>
    }
  `,
  styles: `
    :host {
      display: block;
      background: var(--card);
      box-shadow: 0 0 0 1px var(--line);
    }
    dl {
      position: relative;
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap-3);
      padding: var(--gap-3) var(--gap-4);
    }
    dl + dl:not(.more) {
      border-top: 1px solid var(--line);
    }
    .more {
      margin-top: calc(-1 * var(--gap-2));
      padding-top: 0;
    }
    div {
      flex: 1 0 0;
      min-width: min-content;
    }
    dt {
      color: var(--ink-soft);
      font-size: var(--text-small);
    }
    dd {
      min-height: 1lh;
      font-weight: 600;
    }
    /* Words that people typed have a line of their own, and may be of any length. */
    div:only-child {
      overflow-wrap: anywhere;
    }
  `,
})
export class FactsComponent {
  readonly lines = input.required<readonly FactLine[]>();
  protected readonly shown = computed(() => {
    const lines = this.lines()
      .map(factsOf)
      .filter((facts) => facts.length);
    return lines.map((facts, index) => ({ facts, isMore: labelsOf(facts) === labelsOf(lines[index - 1]) }));
  });
}

function factsOf(line: FactLine) {
  return Object.entries(line).flatMap(([label, value]) =>
    value === undefined || value === null
      ? []
      : { label, value: typeof value === 'number' ? `${value}` : value },
  );
}

function labelsOf(facts: ReturnType<typeof factsOf> = []): string {
  return facts.map(({ label }) => label).join();
}
