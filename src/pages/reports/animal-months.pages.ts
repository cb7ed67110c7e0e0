/*
 * Shows reports on animals by month: an overview of monthly cards, the animals with one disease,
 * and the estimated days out of the vat. The two detailed reports take a month as input and pick
 * its records from live data, then hand the result to a common report component along with the
 * definition of what is listed. The cards come ready-made from a shared function.
 */
import { Component, input } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { type Day } from '@/core/dates/time';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';
import { diseaseMonth, type DiseaseType, outOfVatMonth } from '@/features/reports/animal-months';
import { liveAnimalMonths } from '@/features/reports/live-animal-months';
import { ReportPageComponent } from '@/features/reports/report-page.component';
import { sickAndDiseased, treatments } from '@/features/treatments/treatments';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-monthly-animals-report',
  imports: [ListPageComponent, PlxMonthsComponent],
  template: `
    <app-list-page title="MONTHLY">
      <app-plx-months pillarType="animals" [viewItems]="cards() ?? []" />
      <p class="note">Swipe and tap the monthly cards for individual reports by month.</p>
    </app-list-page>
  `,
})
export class MonthlyAnimalsReportPage extends Page {
  /**
   * Has no value until the data is there, so the template falls back to an empty array.
   */
  protected readonly cards = liveAnimalMonths();
}

/**
 * The disease type sets both the title and the screen name. 'Mastitis' gives the title 'ANIMALS
 * WITH MASTITIS' and its own screen name, and any other type gets the screen name for lameness.
 */
@Component({
  selector: 'page-disease-type-report',
  imports: [ReportPageComponent],
  template: `
    <app-report-page
      [title]="'ANIMALS WITH ' + diseaseType().toUpperCase()"
      [screenName]="diseaseType() === 'Mastitis' ? 'AnimalsWithMastitsReport' : 'AnimalsWithLamenessReport'"
      countedAs="Diseases"
      [of]="sickAndDiseased"
      [shown]="shown()"
    />
  `,
})
export class DiseaseTypeReportPage extends Page {
  readonly monthTimestamp = input.required<Day>();
  readonly diseaseType = input.required<DiseaseType>();
  protected readonly sickAndDiseased = sickAndDiseased;
  /**
   * The inputs are read inside the callback because a required input throws when read during
   * construction. The records are narrowed by disease as well as by month.
   */
  protected readonly shown = live('animalTreatmentsOrSickAndDiseased', (records) =>
    diseaseMonth(records, this.diseaseType(), this.monthTimestamp()),
  );
}

@Component({
  selector: 'page-days-out-of-vat-report',
  imports: [ReportPageComponent],
  template: `
    <app-report-page
      title="EST. DAYS OUT OF VAT"
      screenName="EstDaysOutOfVatReport"
      countedAs="Diseases"
      [of]="treatments"
      [shown]="shown()"
    />
  `,
})
export class DaysOutOfVatReportPage extends Page {
  readonly monthTimestamp = input.required<Day>();
  protected readonly treatments = treatments;
  /**
   * Follows the same pattern, but draws on treatments alone and narrows them by month only.
   */
  protected readonly shown = live('animalTreatments', (records) =>
    outOfVatMonth(records, this.monthTimestamp()),
  );
}
