/*
 * Shows a picker page with a search box over a small made-up catalogue. The search text and the
 * chosen name are signals, and the groups are computed from both, so typing or picking rebuilds
 * the list. When nothing is left, the message takes its place.
 */
import { Component, computed, signal } from '@angular/core';

import { type PickerGroup } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';

const categories = {
  'Intramammary Antibiotics': ['Lactorate 200', 'Morcef LC', 'Other'],
  'Injectable Antibiotics and Whatever Else Comes in a Syringe': [
    'Penalject',
    'Orbacef Injection 100 ml, for cows of more than 400 kg',
  ],
  'Anti-inflammatories': ['Ketopain'],
};

@Component({
  imports: [PickerPageComponent, SearchBoxComponent],
  host: { class: 'ion-page' },
  template: `
    <app-picker-page
      title="SELECT TREATMENT"
      [groups]="groups()"
      [searched]="searched()"
      [notFound]="notFound()"
      (picked)="chosen.set($event)"
    >
      <app-search-box [(text)]="searched" />
    </app-picker-page>
  `,
})
export class PickerExhibit {
  /**
   * Starts with a search, so the filtered state shows at once: "or" leaves two names in the
   * cabinet, two in the first category and one in the second.
   */
  protected readonly searched = signal('or');
  protected readonly chosen = signal('Orbacef');
  protected readonly groups = computed<PickerGroup[]>(() => {
    // Ignores case, and an empty search matches every name. Only the exact name counts as chosen,
    // so "Orbacef Injection" is not marked with "Orbacef".
    const matching = (names: string[]) =>
      names
        .filter((name) => name.toLowerCase().includes(this.searched().toLowerCase()))
        .map((name) => ({
          name,
          picked: name,
          isChosen: name === this.chosen(),
          detail: name === 'Orbacef' ? 'Vantelle Vets' : undefined,
        }));
    // Only the first category is open. Its place is taken before empty ones are dropped, so no
    // other opens instead.
    const groups = Object.entries(categories).map(([heading, names], place) => ({
      heading,
      isOpen: !place,
      options: matching(names),
      count: matching(names).length,
    }));
    // Empty categories go first, then headings with nothing under them, which lets notFound test
    // the length alone.
    return [
      { heading: 'YOUR DRUG CABINET', options: matching(['Orbacef', 'Penalject Forte']) },
      { heading: 'AVAILABLE TREATMENTS', groups: groups.filter(({ count }) => count) },
    ].filter(({ options, groups }) => options?.length || groups?.length);
  });
  protected readonly notFound = computed(() =>
    this.groups().length ? undefined : "Sorry, we can't find this product.",
  );
}
