import { Component, computed, input, output, signal } from '@angular/core';

import { FoldingSectionComponent } from '@/components/folding-section/folding-section.component';
import { IconComponent } from '@/components/icon/icon.component';
import { blocksOf, NearDirective } from '@/components/long-list/near.directive';
import { type Message } from '@/core/texts/markup';
import { type AnyRecord } from '@/records/feed-object-base';

import { RecordRowsComponent } from './record-rows.component';
import { type RecordSection } from './record-tabs';

/** The records of a report that belong together, such as all cases of a disease. */
export interface RecordGroup<T> extends Pick<RecordSection<T>, 'records' | 'row'> {
  /** Identifies the group, also after the records are loaded again. */
  readonly key: string;
  readonly heading: Message;
  /** A count or an amount. */
  readonly badge: Message;
}

/** A group shows so many records, and the rest after "View All". */
const firstRecords = 3;

/** The groups of a report, of which one at a time is open. */
@Component({
  selector: 'app-record-groups',
  imports: [FoldingSectionComponent, IconComponent, NearDirective, RecordRowsComponent],
  template: `
    @for (block of blocks(); track $index) {
      <div class="rows" #near="near" [appNear]="block.length" [atOnce]="$first">
        @if (near.isNear()) {
          @for (group of block; track group.key) {
            @let isOpen = group.key === openGroup();
            <app-folding-section
              [heading]="group.heading"
              [badge]="group.badge"
              [open]="isOpen"
              (openChange)="toggle(group.key, $event)"
            >
              @if (isOpen) {
                @let shown = showsAll() ? group.records : group.records.slice(0, firstRecords);
                <app-record-rows [records]="shown" [row]="group.row" (openRecord)="openRecord.emit($event)" />
                @if (shown.length < group.records.length) {
                  <button class="row low more" (click)="showsAll.set(true)">
                    View All<app-icon name="down" />
                  </button>
                }
              }
            </app-folding-section>
          }
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class RecordGroupsComponent<T extends AnyRecord> {
  readonly groups = input.required<readonly RecordGroup<T>[]>();
  readonly openRecord = output<T>();
  /** A group was opened, or closed. */
  readonly toggled = output<boolean>();

  protected readonly blocks = computed(() => blocksOf(this.groups()));
  protected readonly openGroup = signal<string | undefined>(undefined);
  /** Whether the open group shows all of its records. */
  protected readonly showsAll = signal(false);
  protected readonly firstRecords = firstRecords;

  protected toggle(key: string, isOpen: boolean) {
    this.showsAll.set(false);
    this.openGroup.set(isOpen ? key : undefined);
    this.toggled.emit(isOpen);
  }
}
