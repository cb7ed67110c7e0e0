import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { type FormCounts } from '@/components/record-form/form-counts';
import { type MobTreatment, listedOnce } from '@/records/herd-treatments/mob';

/** Analytics events of a mob's form. The names of the cancel events are irregular, so the caller passes them. */
export function formCountsOf<Name extends 'Drench' | 'DryCowTreatment' | 'Vaccine'>(
  name: Name,
  screen: FormCounts['screen'],
  left: readonly [new: AnalyticsEvent, changed: AnalyticsEvent],
) {
  const counts = (does: 'Add' | 'Edit', cancel: AnalyticsEvent): FormCounts => ({
    start: [`${does}${name}Start`, `Add${name}Started`],
    next: `${does}${name}Next`,
    previous: `${does}${name}Previous`,
    save: [`${does}${name}Save`, `Add${name}Completed`],
    cancel: [`${does}${name}AnimalsCancel`, cancel],
    screen,
  });
  return (isNew: boolean) => (isNew ? counts('Add', left[0]) : counts('Edit', left[1]));
}

export function putMobInOrder(mob: MobTreatment): void {
  mob.animals = listedOnce(mob.animals);
}
