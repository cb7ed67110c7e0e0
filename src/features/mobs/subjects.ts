/*
 * Pairs each kind of mob treatment with the page on which one of its records is shown. The entries
 * share one pattern: `kind` is the name of the record list, and `shownOn` makes the way to the
 * page from the record it is given.
 */
import { type Subject } from '@/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

export const drenches: Subject<DrenchTreatment> = {
  kind: 'drenchTreatments',
  // All four kinds pass their record under the same parameter name, `treatment`; only the page
  // differs.
  shownOn: (treatment) => wayTo('DrenchTreatmentDetailPage', { treatment }),
};

export const dryCows: Subject<DryCowTreatment> = {
  kind: 'dryCowTreatments',
  shownOn: (treatment) => wayTo('DryCowTreatmentDetailPage', { treatment }),
};

export const teatSalves: Subject<TeatSalveTreatment> = {
  kind: 'teatSalveTreatments',
  shownOn: (treatment) => wayTo('TeatSalveTreatmentDetailPage', { treatment }),
};

export const vaccines: Subject<VaccineTreatment> = {
  kind: 'vaccineTreatments',
  shownOn: (treatment) => wayTo('VaccineTreatmentDetailPage', { treatment }),
};
