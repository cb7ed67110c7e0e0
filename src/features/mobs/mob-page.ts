import { type RecordDetail, type RecordStanding } from '@/components/record-detail/record-detail.component';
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
} from '@/features/herd-treatments/return-to-vat';
import { isTreating, isWithholding } from '@/records/herd-treatments/stages';

import { shortDate } from './mob-texts';

/**
 * The page of a mob that other treatments may withhold, too. Until it is known whether they do, nothing is said of how
 * it stands.
 */
export function amongOthers<T extends MobTreatment>(
  pageOf: (mob: T, dates: ReturnDates, now: Now) => RecordDetail<T>,
) {
  return (
    mob: T,
    farm: Readonly<Record<string, readonly VatTreatment[]>> | undefined,
    now: Now,
  ): RecordDetail<T> => {
    const dates = getAnimalIdToEstimatedRtvMap(farm ? Object.values(farm).flat() : [mob], now);
    const page = pageOf(mob, dates, now);
    if (farm) return page;
    const { heading, stages } = page.standing;
    return { ...page, standing: { heading, stages }, milestones: [] };
  };
}

interface Way<T> {
  readonly stages: readonly string[];
  /** What there is to do or to say until treatment has ended. */
  readonly treating: Partial<RecordStanding<T>>;
  /** The end of withholding, where milk is withheld, and what its estimated date is called. */
  readonly release?: readonly [RecordAction<T>, estimated: string, ReturnDates, Now];
  readonly ended?: string;
  /** Where it can be changed until then. */
  readonly form: WayTo;
}

/** How far a mob has come. */
export function standingOf<T extends MobTreatment>(mob: T, way: Way<T>): RecordStanding<T> {
  const { stages, release, form } = way;
  const open = { heading: mob.mobName, stages, editedOn: form };
  if (isTreating(mob)) return { ...open, at: 0, ...way.treating };
  if (!isWithholding(mob) || !release)
    return { heading: mob.mobName, stages, at: stages.length, messages: way.ended ? [way.ended] : [] };

  const [action, estimated, dates, now] = release;
  if (!isEstimatedRTVDateMaxInFuture([mob], dates, now)) return { ...open, at: 1, actions: [action] };
  const returnDate = getEstimatedRTVDateMax([mob], dates);
  const messages = [withholdingReason(mob, returnDate), `${estimated} ${shortDate(returnDate)}`];
  return { ...open, at: 1, messages };
}
