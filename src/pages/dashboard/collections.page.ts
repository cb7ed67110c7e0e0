/*
 * Lists the last days' milk, one row of measures for each day, with a legend below and a link to a
 * sibling app above. A single load supplies the farm's id for the link and the days for both rows
 * and legend, so they can't disagree. Until it has arrived, the page shows only its title.
 */
import { Component, inject } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { MeasureRowComponent } from '@/features/dashboard/measure-row.component';
import { MilkLegendComponent } from '@/features/dashboard/milk-legend.component';
import { MpqDataService } from '@/features/dashboard/mpq-data.service';
import { SiblingAppLinkComponent } from '@/features/dashboard/sibling-app-link.component';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

/** Amount and quality of the last days' milk. */
@Component({
  selector: 'page-collections',
  imports: [ListPageComponent, MeasureRowComponent, MilkLegendComponent, SiblingAppLinkComponent],
  template: `
    <app-list-page title="COLLECTIONS">
      @if (milk(); as milk) {
        <app-sibling-app-link app="kestrow" [farmId]="milk.farmId">Kestrow</app-sibling-app-link>
        @for (row of milk.recentDays; track row.title) {
          <app-measure-row [title]="row.title" [columns]="row.columns" />
        }
        <app-milk-legend [rows]="milk.recentDays" />
      }
    </app-list-page>
  `,
  styles: `
    app-sibling-app-link {
      display: grid;
      justify-content: end;
      padding: var(--gap-4) var(--gap-4) var(--gap-3);
    }
  `,
})
export class CollectionsPage extends Page {
  private readonly mpqDataService = inject(MpqDataService);
  /**
   * The rows are tracked by their title, so the titles in `recentDays` have to differ from each
   * other.
   */
  protected readonly milk = live({ load: () => this.mpqDataService.loadKestrowDisplayInfo() });
}
