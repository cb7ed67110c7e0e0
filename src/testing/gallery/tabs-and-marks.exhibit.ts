/*
 * Puts the filter tabs, status marks, step tracks, folding sections and page footers on one
 * screen, each in several of its states. The lists in the class drive the loops of the template.
 * Only the chosen tab changes: the tabs report a choice, which is written to the `tab` signal and
 * comes back to them as `selected`.
 */
import { Component, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FoldingSectionComponent } from '@/components/folding-section/folding-section.component';
import { PrevNextFooterComponent } from '@/components/prev-next-footer/prev-next-footer.component';
import { StageTrackComponent } from '@/components/stage-track/stage-track.component';
import {
  type StatusMark,
  StatusThrobberComponent,
} from '@/components/status-throbber/status-throbber.component';
import { FilterTabsComponent } from '@/components/filter-tabs/filter-tabs.component';
import { markup } from '@/core/texts/markup';

/**
 * Light marks and tracks get a dark background, as they would hardly show on a light card. The
 * tracks run through the first and second step, through 3, which is one past the last index of
 * three stages, and through no step at all. One footer stands outside the scrolling content, the
 * others within it.
 */
@Component({
  imports: [
    FilterTabsComponent,
    FoldingSectionComponent,
    IonContent,
    PrevNextFooterComponent,
    StageTrackComponent,
    StatusThrobberComponent,
  ],
  template: `
    <app-filter-tabs [tabs]="tabs" [selected]="tab()" (tabSelected)="tab.set($event)" />
    <ion-content>
      <h2 class="heading">Marks</h2>
      @for (color of colors; track color) {
        <div class="card choices" [style.background]="color === 'light' ? 'var(--secondary-deep)' : null">
          @for (mode of modes; track mode) {
            <app-status-throbber [mode]="mode" [color]="color" />
          }
          <app-status-throbber mode="checked" [color]="color" />
        </div>
      }
      <h2 class="heading">Steps</h2>
      <div class="card ink-secondary">
        <app-stage-track [stages]="['Disease', 'Treatment']" [at]="1" />
      </div>
      @for (at of [0, 1, 3, undefined]; track at) {
        <div class="card ink-light" style="background: var(--secondary-deep)">
          <app-stage-track [stages]="['Treating', 'Withholding', 'Completed']" [at]="at" />
        </div>
      }
      <h2 class="heading">Folding</h2>
      <div class="rows">
        <app-folding-section heading="Mastitis" badge="14 cases" [open]="true">
          <button class="row go"><span class="name">407</span></button>
          <button class="row go"><span class="name">12</span></button>
        </app-folding-section>
        <app-folding-section heading="Feed" [badge]="squareMetres" />
      </div>
      <h2 class="heading">Feet</h2>
      <page-prev-next-footer prevMode="none" nextMode="active" />
      <page-prev-next-footer nextMode="disabled" nextText="Continue" />
      <page-prev-next-footer prevMode="clear" nextMode="disabled" nextText="Save" />
    </ion-content>
    <page-prev-next-footer prevMode="clear" nextMode="active" nextText="Save" />
  `,
})
export class TabsAndMarksExhibit {
  protected readonly tabs = [
    { value: 'Treating', label: 'Treating', count: 2 },
    { value: 'Withholding', label: 'Withholding', count: 100 },
    { value: 'Completed', label: 'Completed' },
  ];
  /**
   * Has to start with the `value` of one of the tabs for that tab to be selected.
   */
  protected readonly tab = signal('Treating');
  protected readonly squareMetres = markup`120 m<sup>2</sup>`;
  protected readonly colors = ['secondary', 'danger', 'light'] as const;
  /**
   * The template adds one more checked mark after these, so each color shows six marks. That last
   * one gets its mode as a plain attribute instead of a binding.
   */
  protected readonly modes: StatusMark[] = ['none', 'pulse', 'static', 'checked', 'crossed'];
}
