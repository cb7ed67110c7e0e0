import { type RecordDetail, type RecordStanding } from '@/components/record-detail/record-detail.component';
import { type Now } from '@/core/dates/time';
import { type RecordAction } from '@/actions/record-action';
import { type WayTo } from '@/navigation/way-to';
import { isTreating, isWithholding } from '@/records/herd-treatments/herd-treatment';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import {
  getAnimalIdToEstimatedRtvMap,
  getEstimatedRTVDateMax,
  type ReturnDates,
  type VatTreatment,
} from '@/records/herd-treatments/return-to-vat';
import { stageOf } from '@/records/herd-treatments/stages';
import { withholdingReason } from '@/features/herd-treatments/texts';

import { shortDate } from './mob-texts';

/** Passes `pageOf` the return dates from all treatments of the farm. */
export function withReturnDates<T extends MobTreatment>(
  pageOf: (mob: T, dates: ReturnDates, now: Now) => RecordDetail<T>,
) {
  return withTreatments<T>((mob, treatments, now) =>
    pageOf(mob, getAnimalIdToEstimatedRtvMap(treatments, now), now),
  );
}

/** Passes `pageOf` all treatments of the farm. While these load, the page has no status, actions or milestones. */
export function withTreatments<T extends MobTreatment>(
  pageOf: (mob: T, treatments: readonly VatTreatment[], now: Now) => RecordDetail<T>,
) {
  return (
    mob: T,
    farm: Readonly<Record<string, readonly VatTreatment[]>> | undefined,
    now: Now,
  ): RecordDetail<T> => {
    const page = pageOf(mob, farm ? Object.values(farm).flat() : [mob], now);
    if (farm) return page;
    const { heading, stages } = page.standing;
    return { ...page, standing: { heading, stages }, milestones: [] };
  };
}

interface Way<T> {
  readonly stages: readonly string[];
  /** Actions and messages while treating. */
  readonly treating: Partial<RecordStanding<T>>;
  /** If milk is withheld: the action that ends withholding, and the label of its estimated date. */
  readonly release?: readonly [RecordAction<T>, estimated: string, ReturnDates, Now];
  readonly ended?: string;
  /** The form that edits the record; not offered after the end. */
  readonly form: WayTo;
}

export function standingOf<T extends MobTreatment>(mob: T, way: Way<T>): RecordStanding<T> {
  const { stages, release, form } = way;
  const open = { heading: mob.mobName, stages, editedOn: form };
  if (isTreating(mob)) return { ...open, at: 0, ...way.treating };
  if (!isWithholding(mob) || !release)
    return { heading: mob.mobName, stages, at: stages.length, messages: way.ended ? [way.ended] : [] };

  const [action, estimated, dates, now] = release;
  if (stageOf(mob, now, dates) === 'ready to return') return { ...open, at: 1, actions: [action] };
  const returnDate = getEstimatedRTVDateMax([mob], dates);
  const messages = [withholdingReason(mob, returnDate, now), `${estimated} ${shortDate(returnDate)}`];
  return { ...open, at: 1, messages };
}
