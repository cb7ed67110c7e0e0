/*
 * Connects the animal report definitions to their pages. The landing page passes its definition to
 * a landing component, and the other three give theirs to one range report component, which does
 * the actual work.
 */
import { Component } from '@angular/core';

import { RangeReportComponent } from '@/features/reports/range-report.component';
import { ReportsLandingComponent } from '@/features/reports/reports-landing.component';
import {
  animalReports,
  animalsReport,
  diseasesReport,
  treatmentsReport,
} from '@/features/reports/treatment-reports';
import { Page } from '@/navigation/pages/page';

/**
 * Named after the decorator's property so that the pages below can use the shorthand.
 */
const imports = [RangeReportComponent];
/**
 * Reads a member called report, so a page that uses this template must declare one that is not
 * private.
 */
const template = '<app-range-report [report]="report" />';

@Component({
  selector: 'page-animal-reports-landing',
  imports: [ReportsLandingComponent],
  template: `<app-reports-landing [landing]="animalReports" />`,
})
export class AnimalReportsLandingPage extends Page {
  protected readonly animalReports = animalReports;
}

@Component({ selector: 'page-diseases-report', imports, template })
export class DiseasesReportPage extends Page {
  protected readonly report = diseasesReport;
}

@Component({ selector: 'page-treatments-report', imports, template })
export class TreatmentsReportPage extends Page {
  protected readonly report = treatmentsReport;
}

@Component({ selector: 'page-animals-report', imports, template })
export class AnimalsReportPage extends Page {
  protected readonly report = animalsReport;
}
