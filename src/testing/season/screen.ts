import { type ComponentRef, type DebugElement, getDebugNode, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { FactsComponent } from '@/components/facts/facts.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { RecordListComponent } from '@/components/record-list/record-list.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { type RecordRow, type RecordSection } from '@/components/record-list/record-tabs';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';
import { ReportPageComponent } from '@/features/reports/report-page.component';
import { type RecordAction } from '@/actions/record-action';
import { type WayTo } from '@/navigation/way-to';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';

const frames: readonly Type<unknown>[] = [
  ActionButtonsComponent,
  FactsComponent,
  ListPageComponent,
  MilestonesComponent,
  PlxMonthsComponent,
  RecordDetailComponent,
  RecordListComponent,
  RecordSectionsComponent,
  ReportPageComponent,
];

/** Makes the frames of all screens empty, for speed. Tests read the frames' inputs instead. */
export async function withoutDrawing() {
  const nothing = { template: '<ng-content />', imports: [] };
  for (const frame of frames) TestBed.overrideComponent(frame, { set: nothing });
  await TestBed.compileComponents();
}

export interface Row extends RecordRow<AnyRecord> {
  readonly record: AnyRecord;
  readonly id: string;
}

export type Section = RecordSection<AnyRecord>;

/** An open page, read from the inputs of its frames. */
export class Screen {
  constructor(private readonly page: ComponentRef<unknown>) {}

  get element() {
    return this.page.location.nativeElement as HTMLElement;
  }

  get tabs() {
    return this.frame(RecordListComponent<AnyRecord>)!.tabs()!;
  }

  /** The tab with this value, by default the open one. */
  tab(value = this.frame(RecordListComponent<AnyRecord>)!.openTab()) {
    return this.tabs.find((tab) => tab.value === value) ?? this.tabs[0];
  }

  /** The finished records. Some lists read them only when this tab opens. */
  turnToLastTab() {
    this.frame(RecordListComponent<AnyRecord>)?.openTab.set(this.tabs.at(-1)!.value);
  }

  /** The rows that are due now, and the later ones: their section shows a count. */
  rows(tab?: string): { due: Row[]; later: Row[] } {
    const { sections } = this.tab(tab);
    const quiet = sections.findIndex(({ count }) => count !== undefined);
    const place = quiet < 0 ? sections.length : quiet;
    return { due: rowsOf(sections.slice(0, place)), later: rowsOf(sections.slice(place)) };
  }

  /** Those of a list without tabs. */
  get sections(): readonly Section[] {
    return this.frame(RecordSectionsComponent<AnyRecord>)!.sections()!;
  }

  /** Those of all tabs, if the list has any. */
  get allSections(): readonly Section[] {
    return this.frame(RecordListComponent) ? this.tabs.flatMap(({ sections }) => sections) : this.sections;
  }

  /** The kind of records that a list shows, and their page. */
  get of() {
    const list = this.frame(RecordListComponent<AnyRecord>) ?? this.frame(RecordSectionsComponent<AnyRecord>);
    return list?.of();
  }

  wayTo(record: AnyRecord): WayTo {
    return this.of!.detailPage(record);
  }

  /** On the page of a record. */
  get shownRecord() {
    return this.frame(RecordDetailComponent<AnyRecord>)?.shown().records[0];
  }

  /** Only the page of a record has one. */
  get standing() {
    return this.frame(RecordDetailComponent<AnyRecord>)?.shown().standing;
  }

  get buttons(): RecordAction<AnyRecord>[] {
    const { actions = [], otherActions = [] } = this.standing ?? {};
    const below = this.frames(ActionButtonsComponent).flatMap((buttons) => buttons.actions() ?? []);
    return [...actions, ...otherActions, ...below] as RecordAction<AnyRecord>[];
  }

  get milestones() {
    return this.frame(RecordDetailComponent<AnyRecord>)!.shown().milestones!;
  }

  get months() {
    return this.frame(PlxMonthsComponent)!.viewItems();
  }

  get report() {
    return this.frame(ReportPageComponent<AnyRecord>)!.shown()!;
  }

  /** What the form on this page fills in. */
  get formDefinition() {
    const parts = Object.values(this.page.instance as object) as unknown[];
    return parts.find((part) => part instanceof RecordDraft)?.['form'];
  }

  /** Taps the form's "Next" or "Save", and returns its label. */
  goOn(): string {
    const element = this.page.location.nativeElement as HTMLElement;
    const button = element.querySelector<HTMLButtonElement>('page-prev-next-footer button:last-child')!;
    expect(button.getAttribute('aria-disabled'), 'the form waits for something').toBeNull();
    button.click();
    return button.textContent.trim();
  }

  /** Taps the button whose text begins like this, if there is one. */
  tap(text: string) {
    const buttons = [...this.element.querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.trim().startsWith(text))?.click();
  }

  close() {
    this.page.destroy();
  }

  private frame<T>(frame: Type<T>): T | undefined {
    return this.frames(frame).at(0);
  }

  private frames<T>(frame: Type<T>): T[] {
    const page = getDebugNode(this.page.location.nativeElement as Node) as DebugElement;
    return page.queryAll(By.directive(frame)).map(({ componentInstance }) => componentInstance as T);
  }
}

export function rowsOf(sections: readonly Section[]): Row[] {
  return sections.flatMap(({ records, row }) =>
    records.map((record) => ({ record, id: idOf(record), ...row(record) })),
  );
}

export function idsIn(sections: readonly Pick<Section, 'records'>[]): string[] {
  return sections.flatMap(({ records }) => records.map(idOf));
}

/** Where two people treat a sick animal with two drugs, one treatment moves to a record of its own. */
export function idOf(record: AnyRecord): string {
  const { externalGUID = '', animalKestrow, drug } = record as Partial<AnimalTreatment>;
  return animalKestrow && drug?.name ? `${externalGUID.slice(0, 24)} ${drug.name}` : externalGUID;
}
