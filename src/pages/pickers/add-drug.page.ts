/*
 * Picker for a drug, adjusted by its caller through inputs. The drug categories and the farm's
 * cabinet entries load once; from then on `drugGroups` builds the groups anew whenever the search
 * text or one of the inputs changes. The picked entry closes the page as its answer.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { DrugCategoriesService } from '@/features/drugs/drug-categories.service';
import { drugGroups, type DrugLists } from '@/features/drugs/drug-picker';
import { AskedPage } from '@/navigation/pages/asked-page';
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
      (picked)="close($event)"
    >
      <app-search-box [(text)]="searched" />
    </app-picker-page>
  `,
})
export class AddDrugPage extends AskedPage<'AddDrugPage'> {
  readonly selectedDrug = input<string>();
  readonly allowedDrugCategoryNames = input<readonly string[]>([]);
  /**
   * Singular first, then plural. The title takes the first, so the default gives "SELECT DRUG".
   */
  readonly customLabelTexts = input<readonly [one: string, several: string]>(['DRUG', 'DRUGS']);
  readonly hideDrugCabinet = input(false);
  readonly offersNone = input(false);

  private readonly drugCategoriesService = inject(DrugCategoriesService);
  private readonly farmService = inject(FarmService);

  protected readonly searched = signal('');
  /**
   * One signal for both lists, so that groups are never built from one without the other.
   */
  private readonly drugs = signal<DrugLists | undefined>(undefined);
  protected readonly groups = computed(() => {
    const drugs = this.drugs();
    // Empty while loading. `notFound` checks `drugs()` too, so this isn't reported as a failed
    // search.
    if (!drugs) return [];
    return drugGroups(drugs, this.searched(), {
      selectedDrug: this.selectedDrug(),
      allowedDrugCategoryNames: this.allowedDrugCategoryNames(),
      customLabelTexts: this.customLabelTexts(),
      hideDrugCabinet: this.hideDrugCabinet(),
      offersNone: this.offersNone(),
    });
  });
  protected readonly notFound = computed(() => {
    // A group can hold options or nested groups, and either counts as a find. Nested groups aren't
    // looked into.
    const hasDrugs = this.groups().some(({ options, groups }) => options?.length || groups?.length);
    return this.drugs() && !hasDrugs ? "Sorry, we can't find this product." : undefined;
  });

  /** Loaded once, so that rows don't move under the finger. */
  protected override async pageDidLoad() {
    // The cabinet is loaded by farm, so the id comes first. If either load fails, `drugs` stays
    // unset.
    const ofFarm = await this.loadFarmId();
    const [categories, cabinet] = await Promise.all([
      this.drugCategoriesService.loadDrugCategories(),
      this.farmService.load('drugCabinetEntries', { ofFarm }),
    ]);
    this.drugs.set({ categories, cabinet });
  }
}
