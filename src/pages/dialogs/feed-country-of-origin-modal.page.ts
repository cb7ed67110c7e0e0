/*
 * Lists the possible origins in a card and closes with the one that is tapped. There is no
 * separate confirm button: the value change of the list is itself the answer, so a single tap is
 * enough.
 */
import { Component, inject } from '@angular/core';

import { ModalCardComponent } from '@/components/modal-card/modal-card.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { feedOrigins } from '@/features/products/feed-products';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';

/** Asks for the origin of a feed that the catalogue has for several origins. */
@Component({
  selector: 'page-feed-country-of-origin-modal',
  imports: [ModalCardComponent, OptionListComponent],
  template: `
    <app-modal-card modalTitle="COUNTRY OF ORIGIN">
      <p>To support grass-fed claims, please select a country of origin.</p>
      <app-option-list [list]="feedOrigins" (valueChange)="answer($event)" />
    </app-modal-card>
  `,
})
export class FeedCountryOfOriginModalPage extends Page {
  protected readonly feedOrigins = feedOrigins;
  private readonly openModal = inject<OpenModal<'FeedCountryOfOriginModalPage'>>(OpenModal);

  /**
   * Passes on the value from the list unchanged. The choice of 'Confirm' marks it as a real answer
   * for the caller.
   */
  protected answer(origin: string) {
    void this.openModal.close({ choice: 'Confirm', origin });
  }
}
