/*
 * Lays out the shared styles for headings, rows, badges, fields, choices and buttons on one page,
 * followed by each icon there is. Apart from the icons it is static markup that relies on global
 * class names, so a change to those styles can be seen here at once. Nothing is bound to the
 * buttons, and tapping them has no effect of its own.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { drawings, type IconName } from '@/components/icon/drawings';
import { IconComponent } from '@/components/icon/icon.component';

/**
 * States that are easy to forget stand beside the usual ones: a long title next to a badge, an
 * empty list, a wrong field with its hint, a disabled choice and a disabled button. The `for` of a
 * label has to match the `id` of its input, or tapping the label no longer reaches the field.
 */
@Component({
  imports: [IonContent, IconComponent],
  template: `
    <ion-content>
      <h2 class="heading">Today <a href="#theme">Collections</a></h2>
      <div class="rows">
        <button class="row">
          <span>
            <span class="title">3 Animals to be Treated</span><br />
            <span class="soft">12, 407, 1133</span>
          </span>
          <app-icon name="go" />
        </button>
        <button class="row">
          <span>
            <span class="title">A mob with a very long name that somebody typed in a hurry, 1 Drench</span
            ><br />
            <span class="late">Dose Overdue</span>
          </span>
          <span class="badge badge-active">3 cases</span>
          <app-icon name="go" />
        </button>
        <button class="row low"><span>Paddocks</span><app-icon name="go" /></button>
      </div>
      <h2 class="heading soft">Upcoming (2)</h2>
      <p class="card empty">No treatments</p>
      <h3 class="between">Land</h3>
      <label class="search"><app-icon name="search" /><input value="or" aria-label="Search" /></label>
      <div class="form">
        <button class="field">
          <span class="caption">Treatment</span><span>Orbacef</span><app-icon name="go" />
        </button>
        <div class="field">
          <label for="days">Meat Withholding (Days)</label><input id="days" value="10" />
        </div>
        <div>
          <div class="field wrong"><label for="dose">Dose</label><input id="dose" value="" /></div>
          <p class="hint wrong">Please enter a dose</p>
        </div>
        <div>
          <span class="label">Administered By</span>
          <div class="choices">
            <button class="choice on">Farm</button><button class="choice">Vet</button>
            <button class="choice" disabled>Nobody</button>
          </div>
        </div>
        <button class="link">Populate with last treatment</button>
        <button class="button">Complete Treatment</button>
        <button class="button outline">Other Outcome</button>
        <button class="button blue">Call</button>
        <button class="button red">Remove</button>
        <button class="button" disabled>Save</button>
      </div>
      <div class="card form" style="grid-template-columns: repeat(8, 1fr)">
        @for (icon of icons; track icon) {
          <app-icon [name]="icon" />
        }
      </div>
    </ion-content>
  `,
})
export class ThemeExhibit {
  /**
   * Taken from the drawings themselves, so a new icon appears here without a change. The cast is
   * needed because `Object.keys` is typed as plain strings.
   */
  protected readonly icons = Object.keys(drawings) as IconName[];
}
