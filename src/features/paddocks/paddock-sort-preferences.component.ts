import { Component, computed, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { NavigationService } from '@/navigation/navigation.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type PaddockSortPreferences } from './paddock-order';
import { UserPreferencesService } from './user-preferences.service';

const filter = 'M4 7h16M7 12h10M10 17h4';
const upwards = 'M7 19V5M3 9l4-4 4 4M15 8h2M15 12h4M15 16h6';
const downwards = 'M7 5v14M3 15l4 4 4-4M15 8h6M15 12h4M15 16h2';
const [byName, byGrazing] = ['Paddock Name', 'Last Grazed'];

/** The order of the paddocks, which each user chooses. */
@Component({
  selector: 'app-paddock-sort-preferences',
  imports: [IconComponent],
  template: `
    <button (click)="selectFilter()"><app-icon [drawing]="filter" />{{ label() }}</button>
    <button
      [attr.aria-label]="preferences().ascending ? 'Ascending' : 'Descending'"
      (click)="toggleAscending()"
    >
      <app-icon [drawing]="preferences().ascending ? upwards : downwards" />
    </button>
  `,
  styles: `
    :host {
      --icon: var(--icon-small);
      display: flex;
      justify-content: space-between;
      background: var(--card);
      box-shadow: 0 1px 0 var(--line);
      color: var(--primary-ink);
      font-size: var(--text-soft);
      font-weight: 700;
    }
    button {
      display: flex;
      align-items: center;
      gap: var(--gap-2);
      min-height: var(--touch);
      padding: 0 var(--gap-4);
    }
  `,
})
export class PaddockSortPreferencesComponent {
  readonly preferences = input.required<PaddockSortPreferences>();

  protected readonly label = computed(() =>
    this.preferences().sortType === 'last-grazed' ? byGrazing : byName,
  );
  protected readonly filter = filter;
  protected readonly upwards = upwards;
  protected readonly downwards = downwards;
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly userPreferencesService = inject(UserPreferencesService);

  protected async selectFilter() {
    this.gaService.trackView('PaddocksSortCriteria');
    const criteria = await this.navigationService.ask('AddItemPage', {
      title: 'SELECT SORT CRITERIA',
      items: [byGrazing, byName],
      selectedItem: this.label(),
    });
    if (criteria) this.change({ sortType: criteria === byGrazing ? 'last-grazed' : 'paddock-name' });
  }

  protected toggleAscending() {
    const { sortType, ascending } = this.preferences();
    this.change({ ascending: !ascending });
    this.gaService.trackEvent(
      sortType === 'last-grazed' ? 'SortPaddocksLastGrazed' : 'SortPaddocksPaddockName',
    );
  }

  private change(change: Partial<PaddockSortPreferences>) {
    void this.userPreferencesService.setPaddockSortPreferences({ ...this.preferences(), ...change });
  }
}
