import { type Subject } from '@/navigation/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

export const drenches: Subject<DrenchTreatment> = {
  kind: 'FEED_OBJECT_DRENCH_TREATMENT',
  shownOn: (treatment) => wayTo('DrenchTreatmentDetailPage', { treatment }),
};

export const dryCows: Subject<DryCowTreatment> = {
  kind: 'FEED_OBJECT_DRY_COW_TREATMENT',
  shownOn: (treatment) => wayTo('DryCowTreatmentDetailPage', { treatment }),
};

export const teatSalves: Subject<TeatSalveTreatment> = {
  kind: 'FEED_OBJECT_TEAT_SALVE_TREATMENT',
  shownOn: (treatment) => wayTo('TeatSalveTreatmentDetailPage', { treatment }),
};

export const vaccines: Subject<VaccineTreatment> = {
  kind: 'FEED_OBJECT_VACCINE_TREATMENT',
  shownOn: (treatment) => wayTo('VaccineTreatmentDetailPage', { treatment }),
};
