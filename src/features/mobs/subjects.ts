import { newsOf, type Subject } from '@/navigation/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

export const drenches: Subject<DrenchTreatment> = {
  kind: 'FEED_OBJECT_DRENCH_TREATMENT',
  news: newsOf('drenchTreatment'),
  shownOn: (treatment) => wayTo('DrenchTreatmentDetailPage', { treatment }),
};

export const dryCows: Subject<DryCowTreatment> = {
  kind: 'FEED_OBJECT_DRY_COW_TREATMENT',
  news: newsOf('dryCowTreatment'),
  shownOn: (treatment) => wayTo('DryCowTreatmentDetailPage', { treatment }),
};

export const teatSalves: Subject<TeatSalveTreatment> = {
  kind: 'FEED_OBJECT_TEAT_SALVE_TREATMENT',
  news: newsOf('teatSalveTreatment'),
  shownOn: (treatment) => wayTo('TeatSalveTreatmentDetailPage', { treatment }),
};

export const vaccines: Subject<VaccineTreatment> = {
  kind: 'FEED_OBJECT_VACCINE_TREATMENT',
  news: newsOf('vaccineTreatment'),
  shownOn: (treatment) => wayTo('VaccineTreatmentDetailPage', { treatment }),
};
