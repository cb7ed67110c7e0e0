/*
 * Lists the drugs in the farm's cabinet and narrows them down by a search text. The live entries
 * and the text meet in one computed value, from which the template takes the rows and decides
 * which note to show. An empty cabinet and a search without a match are told apart: the first
 * explains how drugs get into the cabinet, the second says that the drug wasn't found.
 */
import { Component, computed, signal } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordRowsComponent } from '@/components/record-list/record-rows.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { cabinetList } from '@/features/drugs/drug-cabinet';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

/** The drugs that the farm has used. Forms offer them first. */
@Component({
  selector: 'page-drug-cabinet',
  imports: [IconComponent, ListPageComponent, RecordRowsComponent, SearchBoxComponent],
  template: `
    <app-list-page title="DRUG CABINET">
      <app-search-box [(text)]="searched" />
      @if (cabinet(); as cabinet) {
        @if (cabinet.isEmpty) {
          <p class="note">
            You currently do not have any drug treatments in your drug cabinet. Drug treatments automatically
            get added to the drug cabinet after creating a treatment record.
          </p>
        } @else {
          @if (!cabinet.drugs.length) {
            <p class="empty"><app-icon name="search" />Sorry, we can't find this drug.</p>
          }
          <app-record-rows [records]="cabinet.drugs" [row]="cabinet.row" [searched]="searched()" />
          <p class="note">
            Your Drug Cabinet shows the drugs you have used for animal treatments. These drugs will show at
            the top of the list when you add new treatments. To remove a drug from this list, swipe right and
            tap on “Remove”.
          </p>
        }
      }
    </app-list-page>
  `,
  styles: `
    .empty app-icon {
      --icon: var(--gap-6);
      margin: 0 auto var(--gap-2);
    }
    app-search-box {
      display: block;
      padding-bottom: var(--gap-3);
    }
  `,
})
export class DrugCabinetPage extends Page {
  /**
   * Bound both ways to the search box, and also passed to the rows.
   */
  protected readonly searched = signal('');
  private readonly entries = live('drugCabinetEntries');
  /**
   * Recomputed as the text changes, using the entries already loaded.
   */
  protected readonly cabinet = computed(() => {
    const entries = this.entries();
    // Undefined entries mean that loading isn't done, and the template then shows neither list nor
    // note. An empty array is truthy, so an empty cabinet does reach `cabinetList`.
    return entries && cabinetList(entries, this.searched());
  });
}
