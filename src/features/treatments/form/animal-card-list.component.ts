/*
 * Keeps the list of cows on the form and decides which card is open. Cards never change the list
 * themselves: they send partial answers, which are merged here into new card objects, and the
 * `cards` model passes the new list to the form. Another card can be added once each existing one
 * names a different cow. Adding and removing also choose the card to open next.
 */
import {
  ChangeDetectorRef,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  model,
  signal,
  viewChildren,
} from '@angular/core';

import { EntryCardsComponent } from '@/components/entry-cards/entry-cards.component';
import { EventService } from '@/core/events/event.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type AnimalCard, cowOn, cowsOn, emptyCard, isRepeated, withAnswer } from './animal-card';
import { AnimalCardComponent } from './animal-card.component';
import { type HerdHistory } from './herd-history';

/**
 * From this many cards on, the add button loses its label.
 */
const animalCardsMaxLength = 20;

/** The cows that get the same treatment. One card is open, the others show what was entered. */
@Component({
  selector: 'app-animal-card-list',
  imports: [AnimalCardComponent, EntryCardsComponent],
  template: `
    <app-entry-cards
      [addLabel]="isAddAnimalButtonEnabled() ? 'Add Another Cow' : ''"
      [canAdd]="isListValid()"
      (added)="addAnimalCard()"
    >
      @for (card of cards(); track card.externalGUID) {
        <app-animal-card
          [animalDetail]="card"
          [isOpen]="card.externalGUID === openCard()"
          [isRepeated]="isRepeated(card, cards())"
          [enableRemoveButton]="cards().length > 1"
          [receivesFocus]="$last"
          [condition]="condition()"
          [herd]="herd()"
          (detailUpdated)="change(card, $event)"
          (cardSelected)="chosenCard.set(card.externalGUID)"
          (cardRemoved)="removeAnimalCard(card)"
        />
      }
    </app-entry-cards>
  `,
})
export class AnimalCardListComponent {
  readonly cards = model.required<readonly AnimalCard[]>();
  readonly condition = input<string | null>();
  readonly herd = input<HerdHistory>();

  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly alertService = inject(AlertService);
  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  /**
   * Reads the host elements instead of the component instances, because `addAnimalCard` scrolls to
   * one.
   */
  private readonly cardElements = viewChildren<unknown, ElementRef<HTMLElement>>(AnimalCardComponent, {
    read: ElementRef,
  });
  protected readonly chosenCard = signal<string | undefined>(undefined);
  /**
   * Until a card is chosen, the first is open. This relies on the list never being empty, which is
   * why the remove button is enabled only from two cards on.
   */
  protected readonly openCard = computed(() => this.chosenCard() ?? this.cards()[0].externalGUID);
  protected readonly isRepeated = isRepeated;
  /**
   * `cowsOn` skips untouched cards and gives `[]` if one is unfinished or repeated. With cow 42
   * and a blank card the lengths are 1 and 2, so no card can be added.
   */
  protected readonly isListValid = computed(() => cowsOn(this.cards()).length === this.cards().length);
  protected readonly isAddAnimalButtonEnabled = computed(
    () => this.cards().length < animalCardsMaxLength && this.cards().some(cowOn),
  );

  /**
   * Finds the card by its id, because each answer replaces the card object.
   */
  protected change({ externalGUID }: AnimalCard, part: Partial<AnimalCard>) {
    this.cards.update((cards) =>
      cards.map((card) => (card.externalGUID === externalGUID ? withAnswer(card, part) : card)),
    );
  }

  /**
   * The order matters: the card is added and opened, then rendered at once, so that its element
   * exists to scroll to and its field can hear the focus event. As the last card, it is the one
   * that receives the focus.
   */
  protected addAnimalCard() {
    const card = emptyCard();
    this.cards.update((cards) => [...cards, card]);
    this.chosenCard.set(card.externalGUID);
    // During the tap, or the phone's keyboard wouldn't open.
    this.changeDetector.detectChanges();
    this.cardElements().at(-1)?.nativeElement.scrollIntoView();
    this.eventService.publish('animalId:focus');
  }

  protected async removeAnimalCard(card: AnimalCard) {
    // A card that names no cow goes without a question.
    if (cowOn(card) && !(await this.isRemovalConfirmed(cowOn(card)))) return;
    // Looked up after the answer, as the list may have changed while the dialog was open.
    const index = this.cards().findIndex(({ externalGUID }) => externalGUID === card.externalGUID);
    const left = this.cards().toSpliced(index, 1);
    // After the removal, `index` points to the card that followed. Removing the second of three
    // opens the former third; removing the last opens the one before it.
    this.chosenCard.set((left[index] ?? left[index - 1]).externalGUID);
    this.cards.set(left);
  }

  private async isRemovalConfirmed(cow: string): Promise<boolean> {
    this.gaService.trackEvent('AnimalCardRemovedStarted');
    const answer = await this.alertService.confirm(
      {
        modalTitle: 'REMOVE',
        modalMessage: `Are you sure you want to remove Cow ${cow}?`,
        confirmText: 'Remove',
        cancelText: 'No, keep on this list',
      },
      true,
    );
    this.gaService.trackEvent(answer ? 'AnimalCardRemovedUpdated' : 'AnimalCardRemovedCancel');
    // Whatever the dialog returns counts as a yes unless it is falsy, such as `undefined`.
    return !!answer;
  }
}
