/*
 * Proposes a date for what became of a cow, and stores the outcome once it is known. Both methods
 * first read from FarmService and leave the rules themselves to plain functions. Saving goes in a
 * fixed order: load again, check that the treatment still runs, change the loaded record, save it.
 */
import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type HalfDay } from '@/core/dates/time';
import { AppError } from '@/core/errors/app-error';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FeedDefinitionService } from '@/records/feed-definition.service';
import { getFormattedCompletedStatus } from '@/records/herd-treatments/outcomes';
import { isCompleted } from '@/records/herd-treatments/stages';
import { FarmService } from '@/server/farm-data/farm.service';

import { getAnimalOrBirthId } from './cow';
import { type Outcome, recordOutcomeOf } from './outcome';
import { proposedOutcomeDate, getAnimalIdToEstimatedRtvMap } from './return-to-vat';

/** What the rules of treatments need of the other records of a farm, and of the moment. */
@Injectable({ providedIn: 'root' })
export class TreatmentService {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);
  private readonly feedDefinitionService = inject(FeedDefinitionService);

  async loadDefaultOtherOutcomeDate(treatment: AnimalTreatment): Promise<HalfDay> {
    const treatments = await this.farmService.loadAllBeside('animalTreatments', treatment);
    // Read once, so that the estimates and the proposal can't fall on either side of a change of
    // half-day.
    const now = this.clock.now();
    return proposedOutcomeDate(treatment, getAnimalIdToEstimatedRtvMap(treatments, now), now);
  }

  /** On top of what is stored now, so that a dose which somebody else gave meanwhile is kept. */
  async saveOutcome(treatment: AnimalTreatment, outcome: Outcome): Promise<AnimalTreatment[]> {
    const definition = this.feedDefinitionService.FEED_OBJECT_GENERIC_TREATMENT;
    const [stored] = await this.farmService.loadAgain(definition, [treatment]);
    // A record that is no longer found counts as ended, as does an inactive one. The check comes
    // before the change, so an ended treatment is neither altered nor saved.
    if (!stored?.active || isCompleted(stored)) {
      const end = stored?.active ? getFormattedCompletedStatus(stored) : 'Removed';
      const userVisibleMessage = `The treatment of Cow ${getAnimalOrBirthId(treatment)} has ended meanwhile: ${end}.`;
      throw Object.assign(new AppError(), { userVisibleMessage });
    }
    // Changes the stored record in place; the treatment passed in keeps its old values, so callers
    // go on with the returned records.
    recordOutcomeOf(stored, outcome);
    return this.farmService.saveAndSubmitTreatmentBatch([stored]);
  }
}
