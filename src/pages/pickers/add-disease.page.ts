/*
 * Picker for a disease or condition. It loads all the names and the farm's recently used ones
 * once, then narrows both lists by the search text as it changes. The picked entry closes the page
 * as its answer.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { entries } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { isFound } from '@/components/searched-text/searched-text';
import { DiseaseService } from '@/features/diseases/disease.service';
import { AskedPage } from '@/navigation/pages/asked-page';

@Component({
  selector: 'page-add-disease',
  imports: [PickerPageComponent, SearchBoxComponent],
  template: `
    <app-picker-page
      title="DISEASE/&#8203;CONDITION"
      [groups]="groups()"
      [searched]="searched()"
      [notFound]="notFound()"
      (picked)="close($event)"
    >
      <app-search-box [(text)]="searched" />
    </app-picker-page>
  `,
})
export class AddDiseasePage extends AskedPage<'AddDiseasePage'> {
  readonly selectedDisease = input('');

  private readonly diseaseService = inject(DiseaseService);

  protected readonly searched = signal('');
  /**
   * Undefined until loaded, so that `notFound` stays quiet while the names are on their way.
   */
  private readonly diseaseNames = signal<string[] | undefined>(undefined);
  private readonly recentlyUsedDiseaseNames = signal<string[]>([]);
  private readonly found = computed(() => this.entriesOf(this.diseaseNames() ?? []));
  /**
   * A group without matches drops out along with its heading, so a search that fits no recent name
   * leaves just the full list.
   */
  protected readonly groups = computed(() =>
    [
      { heading: 'RECENTLY USED', options: this.entriesOf(this.recentlyUsedDiseaseNames()) },
      { heading: 'ALL DISEASES/CONDITIONS', options: this.found() },
    ].filter(({ options }) => options.length),
  );
  /**
   * Judged by the full list, not by the recent names.
   */
  protected readonly notFound = computed(() =>
    this.diseaseNames() && !this.found().length ? "Sorry we can't find this disease." : undefined,
  );

  /** Loaded once, so that rows don't move under the finger. */
  protected override async pageDidLoad() {
    // The first load has already begun when the second element awaits the farm id, which only the
    // recent names need.
    const lists = [
      this.diseaseService.loadDiseaseNames(),
      this.diseaseService.loadRecentlyUsedDiseaseNames(await this.loadFarmId()),
    ];
    const [all, recent] = await Promise.all(lists);
    // No await between the two calls, so both groups appear together.
    this.recentlyUsedDiseaseNames.set(recent);
    this.diseaseNames.set(all);
  }

  private entriesOf(names: string[]) {
    return entries(
      names.filter((name) => isFound(name, this.searched())),
      this.selectedDisease(),
    );
  }
}
