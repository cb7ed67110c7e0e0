/*
 * Lays out one mob's treatment: facts, buttons, whatever the parent puts between the tags, the
 * animals, the withholding facts if there are any, and the timeline. It works nothing out itself:
 * texts and actions come ready-made in `page`, and `records` is what the buttons act on.
 */
import { Component, input } from '@angular/core';

import { AnimalListComponent } from './animal-list.component';
import { FactsComponent } from '@/components/facts/facts.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { type MobTreatment } from '@/records/herd-treatments/mob';

import { type MobPage } from './mob-page';

/** What the page of a mob's treatment shows beneath the band. */
@Component({
  selector: 'app-mob-page',
  imports: [ActionButtonsComponent, AnimalListComponent, FactsComponent, MilestonesComponent],
  template: `
    <app-facts [lines]="page().facts" />
    <app-action-buttons class="form" [actions]="page().standing.otherActions" [records]="records()" />
    <ng-content />
    <app-animal-list [value]="records()[0].animals" />
    @if (page().withholding; as withholding) {
      <h2 class="heading">Withholding Period</h2>
      <app-facts [lines]="withholding" />
    }
    <h2 class="heading">Timeline</h2>
    <app-milestones [milestones]="page().milestones" />
  `,
})
export class MobPageComponent<T extends MobTreatment> {
  /**
   * Needs at least one record, since the template reads the animals of the first without a check.
   * Further records reach only the action buttons.
   */
  readonly records = input.required<readonly T[]>();
  readonly page = input.required<MobPage<T>>();
}
