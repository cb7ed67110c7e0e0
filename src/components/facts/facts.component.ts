import { Component, computed, input } from '@angular/core';

/** Facts that share a line: label and value. A fact without a value isn't shown. */
export type FactLine = Readonly<Record<string, string | number | null | undefined>>;

/**
 * What a record says, label over value:
 * `[{ Disease: 'Mastitis' }, { Doses: 3, 'Amount/Dose': '2 tubes', 'Dose Interval': '12 Hours' }]`
 */
@Component({
  selector: 'app-facts',
  template: `
    @for (line of shown(); track $index) {
      <dl>
        @for (fact of line; track fact.label) {
          <div>
            <dt>{{ fact.label }}</dt>
            <dd>{{ fact.value }}</dd>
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
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap-3);
      padding: var(--gap-3) var(--gap-4);
    }
    dl + dl {
      border-top: 1px solid var(--line);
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
      white-space: pre-line;
    }
    /* Words that people typed have a line of their own, and may be of any length. */
    div:only-child {
      overflow-wrap: anywhere;
    }
  `,
})
export class FactsComponent {
  readonly lines = input.required<readonly FactLine[]>();
  protected readonly shown = computed(() =>
    this.lines()
      .map((line) =>
        Object.entries(line)
          .filter(([, value]) => value !== undefined && value !== null)
          .map(([label, value]) => ({ label, value })),
      )
      .filter((facts) => facts.length),
  );
}
