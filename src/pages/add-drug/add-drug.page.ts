/*
 * Lets the user pick one drug from the drug categories and the farm's cabinet, and announces the
 * choice as an event. Both lists are loaded into one signal, and the groups on show are worked out
 * again from it when the search text or an input changes. A pick is published first, and then the
 * page is left.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { EventService } from '@/core/events/event.service';
import { DrugCategoriesService } from '@/features/drugs/drug-categories.service';
import { drugGroups, type DrugLists, type DrugSelection } from '@/features/drugs/drug-picker';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { FarmService } from '@/server/farm-data/farm.service';

@Component({
  selector: 'page-add-drug',
  imports: [PickerPageComponent, SearchBoxComponent],
  template: `
    <app-picker-page
      [title]="'SELECT ' + customLabelTexts()[0]"
      [groups]="groups()"
      [searched]="searched()"
      [notFound]="notFound()"
      (picked)="selectDrug($event)"
    >
      <app-search-box [(text)]="searched" />
    </app-picker-page>
  `,
})
export class AddDrugPage extends HiddenTabsBasePage {
  readonly selectedDrug = input<string>();
  readonly allowedDrugCategoryNames = input<readonly string[]>([]);
  readonly customLabelTexts = input<readonly [one: string, several: string]>(['DRUG', 'DRUGS']);
  readonly originField = input('');
  readonly hideDrugCabinet = input(false);

  private readonly drugCategoriesService = inject(DrugCategoriesService);
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);

  protected readonly searched = signal('');
  /**
   * Undefined until both lists are there, which tells a load that is still running from a search
   * without hits.
   */
  private readonly drugs = signal<DrugLists | undefined>(undefined);
  protected readonly groups = computed(() => {
    const drugs = this.drugs();
    if (!drugs) return [];
    return drugGroups(drugs, this.searched(), {
      selectedDrug: this.selectedDrug(),
      allowedDrugCategoryNames: this.allowedDrugCategoryNames(),
      customLabelTexts: this.customLabelTexts(),
      hideDrugCabinet: this.hideDrugCabinet(),
    });
  });
  /**
   * Says nothing while the lists are loading, so the message can't appear too early. A group
   * counts as filled if it has options or nested groups; what is in the nested groups isn't looked
   * at.
   */
  protected readonly notFound = computed(() => {
    const hasDrugs = this.groups().some(({ options, groups }) => options?.length || groups?.length);
    return this.drugs() && !hasDrugs ? "Sorry, we can't find this product." : undefined;
  });

  /** Loaded once: a list that moved under the finger would give the wrong drug. */
  protected override async pageDidLoad() {
    // Both loads run side by side. If either fails, `drugs` stays undefined and the page shows
    // neither groups nor the message.
    const [categories, cabinet] = await Promise.all([
      this.drugCategoriesService.loadDrugCategories(),
      this.farmService.loadDrugCabinetEntries(),
    ]);
    this.drugs.set({ categories, cabinet });
  }

  protected selectDrug({ drug, category, shouldAddToCabinet }: DrugSelection) {
    // Listeners get these as four separate arguments in this order. `originField` goes back just
    // as the opening page gave it.
    const answer = [drug, category, shouldAddToCabinet, this.originField()] as const;
    this.eventService.publish('drug:selected', ...answer);
    void this.leave();
  }
}
