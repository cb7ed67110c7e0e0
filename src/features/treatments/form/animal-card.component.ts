/*
 * Shows one cow's card and works out what follows from it: her name, whether her entry needs
 * attention, and her recent treatments for the chosen disease. It keeps no answers of its own.
 * Changes leave as outputs, and the computed values follow when the list passes a new
 * `animalDetail` back in. A tap on an earlier treatment opens it for reading.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { AnimalBirthIdComponent } from '../animal-id/animal-birth-id.component';
import { BadgeComponent } from '@/components/badge/badge.component';
import { EntryCardComponent } from '@/components/entry-cards/entry-card.component';
import { FoldingSectionComponent } from '@/components/folding-section/folding-section.component';
import { RecordRowsComponent } from '@/components/record-list/record-rows.component';
import { NavigationService } from '@/navigation/navigation.service';
import { type AnimalTreatment } from '@/records/animal-treatment';

import { areasText } from '@/records/herd-treatments/affected-areas';
import { type AnimalCard, cowOn, isUnfinished } from './animal-card';
import { AreaAffectedComponent } from './area-affected.component';
import { cowHistory, type HerdHistory, historyRow } from './herd-history';

/** One cow to treat, with how often she had the disease lately. */
@Component({
  selector: 'app-animal-card',
  imports: [
    AnimalBirthIdComponent,
    AreaAffectedComponent,
    BadgeComponent,
    FoldingSectionComponent,
    EntryCardComponent,
    RecordRowsComponent,
  ],
  host: { '[class.was-treated]': '!!treatmentHistory()?.length' },
  templateUrl: './animal-card.component.html',
  styleUrl: './animal-card.component.css',
})
export class AnimalCardComponent {
  readonly animalDetail = input.required<AnimalCard>();
  readonly isOpen = input.required<boolean>();
  /** Another card names the same cow. */
  readonly isRepeated = input(false);
  readonly enableRemoveButton = input.required<boolean>();
  readonly receivesFocus = input.required<boolean>();
  /** The disease that the cows are treated for. */
  readonly condition = input<string | null>();
  /** `undefined` while it loads. */
  readonly herd = input<HerdHistory>();
  /**
   * Carries just the answers that changed; the list merges them into the card with the same id.
   */
  readonly detailUpdated = output<Partial<AnimalCard>>();
  readonly cardSelected = output();
  readonly cardRemoved = output();

  private readonly navigationService = inject(NavigationService);
  protected readonly cow = computed(() => cowOn(this.animalDetail()));
  /**
   * True for a repeated cow or an unfinished entry, the same two cases in which `cowsOn` holds
   * back all cows. An untouched card is not in question.
   */
  protected readonly isOpenToQuestion = computed(
    () => this.isRepeated() || isUnfinished(this.animalDetail()),
  );
  protected readonly areas = computed(() => areasText(this.animalDetail().areasAffected));
  /**
   * `undefined` means that the cow, the disease or the herd isn't known yet, while `[]` means that
   * she had no such treatment. The host class needs at least one.
   */
  protected readonly treatmentHistory = computed(() => {
    const [cow, condition, herd] = [this.cow(), this.condition(), this.herd()];
    return cow && condition && herd ? cowHistory(cow, condition, herd) : undefined;
  });
  protected readonly historyHeading = computed(() => {
    const condition = this.condition() ?? '';
    // A name of exactly 15 characters stays whole; "Displaced Abomasum" has 18 and becomes
    // "Displaced Aboma..".
    return `Recent ${condition.length > 15 ? `${condition.slice(0, 15)}..` : condition} treatments`;
  });
  /**
   * The `!` holds for rows from `treatmentHistory`, which is `undefined` without a herd. As an
   * arrow function it keeps `this` when it is handed on.
   */
  protected readonly historyRow = (treatment: AnimalTreatment) => historyRow(treatment, this.herd()!);

  protected openTreatmentReadOnly(treatment: AnimalTreatment) {
    void this.navigationService.push('TreatmentDetailPage', { treatment, readOnly: true });
  }
}
