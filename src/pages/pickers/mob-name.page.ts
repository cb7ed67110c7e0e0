/*
 * Picker for a group or mob name used before, ending in an entry for a new one. The names load
 * after the page does, and a pick closes the page as its answer.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { entries } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { MobNameService } from '@/features/feeds/mob-name.service';
import { AskedPage } from '@/navigation/pages/asked-page';

const hint =
  "Groups/Mobs that you've used before will be displayed in this list. Tap New to add a new Group/Mob.";

@Component({
  selector: 'page-mob-name',
  imports: [PickerPageComponent],
  template: `<app-picker-page title="SELECT GROUP/MOB" [groups]="groups()" (picked)="close($event)" />`,
})
export class MobNamePage extends AskedPage<'MobNamePage'> {
  readonly selectedMobName = input('');

  private readonly mobNameService = inject(MobNameService);
  private readonly mobNames = signal<string[] | undefined>(undefined);
  /** Empty until the names are loaded, so that no name moves under a tap on "New ...". */
  protected readonly groups = computed(() => {
    const names = this.mobNames();
    // The caller recognises a new mob by `picked`, not by the text shown. Two names give three
    // rows, with this one last.
    const options = names && [...entries(names, this.selectedMobName()), { name: 'New ...', picked: '' }];
    return [{ options }, { text: hint }];
  });

  /** If loading fails, the user can still enter a new name. */
  protected override pageDidLoad() {
    // The catch below covers a failed farm id as well as failed names.
    const loading = this.loadFarmId()
      .then((farmId) => this.mobNameService.loadRecentlyUsedMobNames(farmId))
      .catch((failure) => {
        console.error(failure);
        // An empty list, unlike undefined, still lets `groups` add "New ...".
        return [];
      });
    void loading.then((names) => this.mobNames.set(names));
  }
}
