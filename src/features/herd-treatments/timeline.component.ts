import { Component, computed, input } from '@angular/core';

import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { type Moment, type Now } from '@/core/dates/time';

import { type FollowedTreatment, courseOf } from './timeline';

/** The course of a treatment, at the foot of its page. */
@Component({
  selector: 'app-timeline',
  imports: [MilestonesComponent],
  template: `
    <h2 class="heading">Timeline</h2>
    <app-milestones [milestones]="milestones()" />
  `,
})
export class TimelineComponent {
  readonly treatment = input.required<FollowedTreatment>();
  /** Where other treatments withhold the animal longer than this one. */
  readonly estimatedRTVDate = input<Moment>();
  readonly now = input.required<Now>();
  protected readonly milestones = computed(() =>
    courseOf(this.treatment(), this.now(), this.estimatedRTVDate()),
  );
}
