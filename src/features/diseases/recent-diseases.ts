import { addMonths, monthOf, type Now } from '@/core/dates/time';
import { compareByLetter } from '@/core/lists/natural-order';
import { sortedBy } from '@/core/lists/sorted-by';
import { type AnimalTreatment } from '@/records/animal-treatment';

type Treated = Pick<AnimalTreatment, 'disease' | 'treatmentStartDate'>;

/** What cows were treated for since the start of this month a year ago, the most frequent first. */
export function recentDiseases(treatments: readonly Treated[], now: Now): string[] {
  const start = monthOf(addMonths(now.time, -12));
  const counts = new Map<string, number>();
  for (const { disease, treatmentStartDate } of treatments) {
    if (disease?.name && treatmentStartDate >= start) {
      counts.set(disease.name, (counts.get(disease.name) ?? 0) + 1);
    }
  }
  const names = [...counts.keys()].sort(compareByLetter);
  return sortedBy(names, (name) => [-counts.get(name)!]);
}
