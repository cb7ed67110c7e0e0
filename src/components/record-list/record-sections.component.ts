/*
 * Arranges sections for drawing and remembers what the user did to them. Incoming sections pass
 * through a chain of signals: the last headings are kept during loading, keys are added, fold
 * states are looked up, and the result is cut into blocks. Fold states and the limit live here and
 * not in the sections, so they can outlast newly loaded records.
 */
import { Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';

import { FoldingSectionComponent } from '@/components/folding-section/folding-section.component';
import { IconComponent } from '@/components/icon/icon.component';
import { blocksOf, NearDirective } from '@/components/long-list/near.directive';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type RecordScreens } from '@/actions/record-screens';
import { moveFocusOnMore } from '@/navigation/focus';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type AnyRecord } from '@/records/feed-object-base';

import { RecordRowsComponent } from './record-rows.component';
import { emptied, type RecordSection } from './record-tabs';

const firstPage = 50;
const nextPage = 20;

type Sections<T> = readonly RecordSection<T>[];
type Key = string | number;

/** The records of a list under their headings. See `section(…)`, `folding(…)` and their like. */
@Component({
  selector: 'app-record-sections',
  imports: [FoldingSectionComponent, IconComponent, MarkedTextComponent, NearDirective, RecordRowsComponent],
  templateUrl: './record-sections.component.html',
  styles: `
    app-folding-section {
      --fold: var(--ground);
      position: relative;
      box-shadow: 0 0 0 1px var(--line);
    }
    /* A heading above folding sections */
    :host:has(app-folding-section) .heading {
      font-size: var(--text-strong);
    }
  `,
})
export class RecordSectionsComponent<T extends AnyRecord> {
  /** `undefined` while the records load. */
  readonly sections = input.required<Sections<T> | undefined>();
  readonly of = input.required<Pick<RecordScreens<T>, 'detailPage'>>();
  /** The current tab, where this component shows several in turn: sections of different tabs need different keys. */
  readonly tab = input<string>();

  /** While another farm's records load, the headings stay. */
  private readonly shown = linkedSignal<Sections<T> | undefined, Sections<T>>({
    source: this.sections,
    // Emptied sections keep their heading and lose their records. Before anything has loaded, the
    // list is empty.
    computation: (sections, before) => sections ?? before?.value.map(emptied) ?? [],
  });
  /**
   * Sections without a fold are keyed by tab and position, such as "Treating 0". Positions are
   * taken before empty folding sections are dropped, so the keys of the others don't shift.
   */
  private readonly keyed = computed(() =>
    this.shown()
      .map((section, index) => ({ ...section, key: section.folds?.key ?? `${this.tab()} ${index}` }))
      .filter(({ folds, records }) => !folds || records.length),
  );
  /** A section that was once open only changes when the user closes or opens it. Until then, it follows its default. */
  private readonly folds = linkedSignal<Sections<T>, ReadonlyMap<Key, 'closed' | 'open' | 'closed by user'>>({
    source: this.keyed,
    computation: (sections, before) => {
      const folds = sections.flatMap((section) => section.folds ?? []);
      return new Map(
        folds.map(({ key, isOpenAtFirst }) => {
          // The map is rebuilt from the sections present, so one that was missing at the last
          // computation starts as "closed" again. A default of open then turns that into "open",
          // but never overrides "closed by user".
          const state = before?.value.get(key) ?? 'closed';
          return [key, state === 'closed' && isOpenAtFirst ? 'open' : state];
        }),
      );
    },
  });
  protected readonly blocks = computed(() => {
    const folds = this.folds();
    return blocksOf(
      this.keyed().map((section) => ({ ...section, isOpen: folds.get(section.key) === 'open' })),
    );
  });
  /**
   * Grows from 50 to 70 to 90 and isn't lowered when records or tabs change.
   */
  protected readonly limit = signal(firstPage);
  private readonly injector = inject(Injector);
  private readonly navigationStack = inject(NavigationStack);

  /**
   * Sets a new map, as a signal doesn't notice changes inside the old one. A plain "closed" would
   * let the default reopen the section at the next load.
   */
  protected toggle(key: Key, isOpen: boolean) {
    this.folds.update((folds) => new Map(folds).set(key, isOpen ? 'open' : 'closed by user'));
  }

  protected showMore(tap: Event) {
    moveFocusOnMore(this.injector, tap);
    this.limit.update((limit) => limit + nextPage);
  }

  /**
   * `detailPage` answers the arguments of `push`, the page and its parameters.
   */
  protected open(record: T) {
    void this.navigationStack.push(...this.of().detailPage(record));
  }
}
