/*
 * Shows a search box above the paddocks on offer and passes taps on to its parent. It doesn't
 * filter anything itself: the typed text goes up through `typed`, and the parent hands back
 * matching `choices`. Its host has `display: contents`, so its parts are laid out directly by the
 * parent's grid, with that grid's gaps.
 */
import { Component, input, model, output } from '@angular/core';

import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { type ApplicationLine } from '@/records/land/lines';

import { type PaddockChoice } from './paddock-choice';
import { PaddockRowsComponent } from './paddock-rows.component';

/** The farm's paddocks, to search and choose from. Projected content appears beside the heading. */
@Component({
  selector: 'app-offered-paddocks',
  imports: [PaddockRowsComponent, SearchBoxComponent],
  template: `
    <div>
      <h2 class="heading">AVAILABLE PADDOCKS <ng-content /></h2>
      <app-search-box [(text)]="typed" />
    </div>
    <app-paddock-rows [choices]="choices()" (toggled)="toggled.emit($event)" (edited)="edited.emit($event)" />
    <p class="note">
      Can't find the paddock you're looking for?<br />
      Add a paddock by tapping cancel then selecting Paddocks from the big blue add button at the bottom of
      the screen.
    </p>
  `,
  styles: `
    :host {
      display: contents;
    }
    .heading {
      padding: 0;
    }
    app-search-box {
      display: block;
      margin-inline: calc(-1 * var(--gap-4));
    }
  `,
})
export class OfferedPaddocksComponent<Line extends ApplicationLine> {
  /**
   * Needs a new list from the parent whenever `typed` changes, or the search has no effect.
   */
  readonly choices = input.required<readonly PaddockChoice<Line>[]>();
  readonly typed = model.required<string>();
  readonly toggled = output<PaddockChoice<Line>>();
  /** The user wants to change how much of a chosen paddock it was. */
  readonly edited = output<PaddockChoice<Line>>();
}
