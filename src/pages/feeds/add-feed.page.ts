/*
 * Enters or edits a feeding: which mob, where, and with which products. `RecordDraft` holds the
 * answers, and the computed values derive from them what the form shows and which steps are done.
 * Live lists of paddocks, products and sprayings come in beside the draft and may still be
 * undefined while they load. Saving passes the draft on together with its products, and the
 * analytics event follows once the save has gone through.
 */
import { Component, computed, inject, input } from '@angular/core';

import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { GroupMobNameComponent } from '@/features/mobs/group-mob-name.component';
import { NotesComponent } from '@/components/notes/notes.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { productsToSave } from '@/features/land/products-to-save';
import { feedCounts, feedForm, grazedTooEarly, hasPlace, isFed } from '@/features/feeds/feed-form';
import { feedDurations, feedLocations } from '@/features/feeds/feed-options';
import { FeedPaddockComponent } from '@/features/paddocks/feed-paddock.component';
import { feedCards, feedProducts } from '@/features/products/feed-products';
import { ProductCardsComponent } from '@/features/products/product-cards.component';
import { type FeedApplication } from '@/records/feed-application';
import { paddockSummaries, summarisedLists } from '@/features/land/paddock-summaries';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-add-feed',
  imports: [
    DateDisplayComponent,
    FeedPaddockComponent,
    FormStepDirective,
    GroupMobNameComponent,
    NotesComponent,
    OptionListComponent,
    ProductCardsComponent,
    RecordFormComponent,
  ],
  templateUrl: './add-feed.page.html',
})
export class AddFeedPage extends RecordFormPage {
  /** The record to edit. */
  readonly application = input<FeedApplication>();
  /**
   * Prefills a record that is still new, whereas `application` is one that exists already. The
   * difference decides which event is tracked on saving.
   */
  readonly startsFrom = input<FeedApplication>();

  protected readonly draft = new RecordDraft(this, feedForm, this.application, this.startsFrom);
  protected readonly answers = this.draft.answers;
  protected readonly fields = this.draft.fields;
  protected readonly counts = computed(() => feedCounts(this.draft.isNew()));

  protected readonly summaries = live(this.draft.lists(summarisedLists), paddockSummaries);
  protected readonly products = live(this.draft.lists(['feedProducts']), ([products]) => products);
  /**
   * No mapping function is given, so this yields the two lists in the order of their names, which
   * is also the order in which `grazedTooEarly` takes them.
   */
  private readonly sprayed = live(this.draft.lists(['agrichemicalApplicationsV2', 'allPaddocks']));
  protected readonly warning = computed(() =>
    grazedTooEarly(this.answers(), ...(this.sprayed() ?? ([[], []] as const))),
  );
  protected readonly isGrazing = computed(() => this.answers().feedLocation === 'Paddock');
  /**
   * Inside the arrow function, `hasPlace` is the imported function and not this field; `isFed`
   * below works the same way.
   */
  protected readonly hasPlace = computed(() => hasPlace(this.answers()));
  protected readonly isFed = computed(() => isFed(this.answers()));
  /**
   * True goes to `feedCards` for a paddock without an active product. A paddock with one inactive
   * product gives true, with one active product false, and any other location gives false.
   */
  protected readonly cards = computed(() =>
    feedCards(this.isGrazing() && !this.answers().products?.some(({ active }) => active)),
  );

  protected readonly feedLocations = feedLocations;
  protected readonly feedDurations = feedDurations;
  private readonly gaService = inject(FirebaseAnalyticsService);

  protected save() {
    // Passed as a callback rather than called here, so that a refused save isn't counted.
    const count = async () => this.gaService.trackEvent(this.draft.isNew() ? 'AddFeedSave' : 'EditFeedSave');
    // `afterwards` stands after the spread, so it would win over a property of that name from
    // `productsToSave`.
    void this.draft.save({ ...productsToSave(this.draft, feedProducts), afterwards: count });
  }
}
