/*
 * Shows a list of cards that can be opened, added and removed. Two signals drive it, the list of
 * names and the name of the open card, and the name itself tells the cards apart. The button for
 * adding loses its label at five cards, and the one for removing at the last card.
 */
import { Component, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { EntryCardComponent } from '@/components/entry-cards/entry-card.component';
import { EntryCardsComponent } from '@/components/entry-cards/entry-cards.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';

/** The chemicals of a spray: one is open. */
@Component({
  imports: [EntryCardComponent, EntryCardsComponent, IonContent, PickerFieldComponent],
  template: `
    <ion-content>
      <div class="form">
        <app-entry-cards [addLabel]="chemicals().length < 5 ? 'Add Another' : ''" (added)="add()">
          @for (chemical of chemicals(); track chemical) {
            <app-entry-card
              [isOpen]="chemical === open()"
              [canOpen]="chemical !== 'Finish the other first'"
              [removeLabel]="chemicals().length > 1 ? 'Remove Chemical' : ''"
              (opened)="open.set(chemical)"
              (removed)="remove(chemical)"
            >
              <span summary>
                <span class="soft">Chemical</span><br />
                <span class="title">{{ chemical }}</span>
              </span>
              <div class="form"><app-picker-field label="Chemical" [text]="chemical" /></div>
            </app-entry-card>
          }
        </app-entry-cards>
      </div>
    </ion-content>
  `,
})
export class EntryCardsExhibit {
  /**
   * The template compares with the second text to keep that card from opening, so change both
   * together.
   */
  protected readonly chemicals = signal(['Thistovane 480', 'Finish the other first', 'Spredlift Plus']);
  protected readonly open = signal<string | undefined>('Spredlift Plus');

  /**
   * With three cards the new one is called "Chemical 3", goes last and becomes the open one.
   */
  protected add() {
    const chemical = `Chemical ${this.chemicals().length}`;
    this.chemicals.update((chemicals) => [...chemicals, chemical]);
    this.open.set(chemical);
  }

  /**
   * The open name stays as it is, so after the open card is removed no other card takes its place.
   */
  protected remove(chemical: string) {
    this.chemicals.update((chemicals) => chemicals.filter((other) => other !== chemical));
  }
}
