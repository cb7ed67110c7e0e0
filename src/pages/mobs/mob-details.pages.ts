/*
 * Holds the detail pages of four kinds of mob treatment, which differ in little more than their
 * titles and the lists they draw on. Each takes a required `treatment`, turns it into a `shown`
 * signal with `followRecord`, and renders the animals of its first record. Three of them share one
 * template, while the drench page brings its own.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { AnimalListComponent } from '@/features/mobs/animal-list.component';
import { drenchPage } from '@/features/mobs/drenches';
import { dryCowPage } from '@/features/mobs/dry-cows';
import { withReturnDates, withTreatments } from '@/features/mobs/mob-page';
import { teatSalvePage } from '@/features/mobs/teat-salves';
import { vaccinePage } from '@/features/mobs/vaccines';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

const imports = [AnimalListComponent, RecordDetailComponent];
/**
 * Belongs to no class by itself: a page that uses it must declare `title`, `screenName` and
 * `shown` under just these names.
 */
const template = `
  <app-record-detail [title]="title" [screenName]="screenName" [shown]="shown()">
    <app-animal-list [value]="shown().records[0].animals" />
  </app-record-detail>
`;

/**
 * Has its own template for the completed label, which appears while `standing.at` is set, and so
 * needs no `title` or `screenName` fields.
 */
@Component({
  selector: 'page-drench-treatment-detail',
  imports,
  template: `
    <app-record-detail title="DRENCHES" screenName="DrenchTreatmentDetail" [shown]="shown()">
      @if (shown().standing.at) {
        <div class="form"><button class="button" disabled>Treatment Completed</button></div>
      }
      <app-animal-list [value]="shown().records[0].animals" />
    </app-record-detail>
  `,
})
export class DrenchTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DrenchTreatment>();
  protected readonly shown = followRecord(
    this,
    'drenchTreatments',
    this.treatment,
    withReturnDates(drenchPage),
    'dryCowTreatments',
  );
}

@Component({ selector: 'page-dry-cow-treatment-detail', imports, template })
export class DryCowTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DryCowTreatment>();
  protected readonly title = 'DRY COW';
  protected readonly screenName = 'DryCowTreatmentDetail';
  /**
   * The input must be declared above this field, as initialisers run in order and this one hands
   * the signal on.
   */
  protected readonly shown = followRecord(
    this,
    'dryCowTreatments',
    this.treatment,
    withReturnDates(dryCowPage),
    'drenchTreatments',
  );
}

@Component({ selector: 'page-teat-salve-treatment-detail', imports, template })
export class TeatSalveTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<TeatSalveTreatment>();
  protected readonly title = 'SPRAY/SALVE';
  /**
   * Declared although it has no value, because the shared template binds it.
   */
  protected readonly screenName = undefined;
  /**
   * Needs no list besides its own, and its page function is passed without a wrapper.
   */
  protected readonly shown = followRecord(this, 'teatSalveTreatments', this.treatment, teatSalvePage);
}

@Component({ selector: 'page-vaccine-treatment-detail', imports, template })
export class VaccineTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<VaccineTreatment>();
  protected readonly title = 'VACCINES';
  protected readonly screenName = 'VaccineTreatmentDetail';
  /**
   * Vaccines draw on drenches and dry cow treatments as well, hence the two further lists and
   * `withTreatments` in place of `withReturnDates`.
   */
  protected readonly shown = followRecord(
    this,
    'vaccineTreatments',
    this.treatment,
    withTreatments(vaccinePage),
    'drenchTreatments',
    'dryCowTreatments',
  );
}
