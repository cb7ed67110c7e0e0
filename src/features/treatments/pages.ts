import { type AnimalTreatment } from '@/records/animal-treatment';

declare module '@/navigation/page-names' {
  interface PageParameters {
    /** A new treatment, unless there is one to change. */
    AddTreatmentPage: { treatment?: AnimalTreatment };
    AnimalTreatmentsListPage: { openTab?: 'Treating' | 'Withholding' | 'Completed' };
    /** Treatments that were saved together, or a single one. */
    TreatmentDetailPage: {
      treatmentGroup?: AnimalTreatment[];
      treatment?: AnimalTreatment;
      readOnly?: boolean;
    };
    ATRecordOutcomePage: { treatment: AnimalTreatment };
  }
}
