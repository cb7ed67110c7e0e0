import { type DrenchTreatment } from '@/records/drench-treatment';

declare module '@/navigation/page-names' {
  interface PageParameters {
    DrenchTreatmentsListPage: { openTab?: 'Treating' | 'Withholding' | 'Completed' };
    DrenchTreatmentDetailPage: { treatment: DrenchTreatment };
    /** Takes a record that is to be changed. */
    AddDrenchPage: { treatment?: DrenchTreatment };
  }
}
