import { type FactLine } from '@/components/facts/facts.component';
import { type Milestone } from '@/components/milestones/milestones.component';
import { type RecordStanding } from '@/components/record-detail/record-detail.component';
import { type Now } from '@/core/dates/time';
import { type RecordAction } from '@/actions/record-action';
import { type WayTo } from '@/navigation/way-to';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import {
  getAnimalIdToEstimatedRtvMap,
  getEstimatedRTVDateMax,
  isEstimatedRTVDateMaxInFuture,
  type ReturnDates,
  type VatTreatment,
  withholdingReason,
} from '@/records/herd-treatments/return-to-vat';
import { isTreating, isWithholding } from '@/records/herd-treatments/stages';

import { shortDate } from './mob-texts';

/** All that the page of a mob's treatment says. */
export interface MobPage<T> {
  readonly standing: RecordStanding<T>;
  readonly facts: readonly FactLine[];
  readonly withholding?: readonly FactLine[];
  readonly milestones: readonly Milestone[];
}

type PageOf<T> = (mob: T, dates: ReturnDates, now: Now) => MobPage<T>;

/**
 * The page of a mob that other treatments may withhold, too. Until it is known whether they do, nothing is said of how
 * it stands.
 */
export function followedPage<T extends MobTreatment>(
  { records, farm, now }: { records: T[]; farm?: Readonly<Record<string, VatTreatment[]>>; now: Now },
  pageOf: PageOf<T>,
): MobPage<T> {
  const dates = getAnimalIdToEstimatedRtvMap(Object.values(farm ?? { records }).flat(), now);
  const page = pageOf(records[0], dates, now);
  if (farm) return page;
  const { heading, stages } = page.standing;
  return { ...page, standing: { heading, stages }, milestones: [] };
}

interface Way<T> {
  readonly stages: readonly string[];
  /** What there is to do or to say until treatment has ended. */
  readonly treating: Partial<RecordStanding<T>>;
  /** The end of withholding, where milk is withheld, and what its estimated date is called. */
  readonly release?: readonly [RecordAction<T>, estimated: string, ReturnDates];
  readonly ended?: string;
  /** Where it can be changed until then. */
  readonly form: WayTo;
}

/** How far a mob has come. */
export function standingOf<T extends MobTreatment>(mob: T, now: Now, way: Way<T>): RecordStanding<T> {
  const { stages, release, form } = way;
  const open = { heading: mob.mobName, stages, editedOn: form };
  if (isTreating(mob)) return { ...open, at: 0, ...way.treating };
  if (!isWithholding(mob) || !release)
    return { heading: mob.mobName, stages, at: stages.length, messages: way.ended ? [way.ended] : [] };

  const [action, estimated, dates] = release;
  if (!isEstimatedRTVDateMaxInFuture([mob], dates, now)) return { ...open, at: 1, actions: [action] };
  const returnDate = getEstimatedRTVDateMax([mob], dates);
  const messages = [withholdingReason(mob, returnDate), `${estimated} ${shortDate(returnDate)}`];
  return { ...open, at: 1, messages };
}
