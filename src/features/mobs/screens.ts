/*
 * Ties each kind of mob treatment to the name of its list and to the page that shows one record.
 * Actions and forms take one of these objects as their `of`, as those for teat salves do, instead
 * of naming list and page themselves.
 */
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

export const drenches: RecordScreens<DrenchTreatment> = {
  listName: 'drenchTreatments',
  // The page gets the whole record, not an id, under the parameter name `treatment`.
  detailPage: (treatment) => wayTo('DrenchTreatmentDetailPage', { treatment }),
};

export const dryCows: RecordScreens<DryCowTreatment> = {
  listName: 'dryCowTreatments',
  detailPage: (treatment) => wayTo('DryCowTreatmentDetailPage', { treatment }),
};

export const teatSalves: RecordScreens<TeatSalveTreatment> = {
  listName: 'teatSalveTreatments',
  detailPage: (treatment) => wayTo('TeatSalveTreatmentDetailPage', { treatment }),
};

export const vaccines: RecordScreens<VaccineTreatment> = {
  listName: 'vaccineTreatments',
  detailPage: (treatment) => wayTo('VaccineTreatmentDetailPage', { treatment }),
};
