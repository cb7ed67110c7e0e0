/*
 * Shows the page header in its variants, one above the content as on a real page and five inside
 * it, together with the farm selector and the online status bar. The class is empty because
 * everything stands in the template.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { StageTrackComponent } from '@/components/stage-track/stage-track.component';

/**
 * The &#8203; in the second long title is a space of zero width, which lets the line break after
 * the slash. Without it the two joined words could not be parted there. The header with stages has
 * them between its tags, after the title.
 */
@Component({
  imports: [
    FarmSelectorComponent,
    IonContent,
    OnlineStatusBarComponent,
    PageHeaderComponent,
    StageTrackComponent,
  ],
  template: `
    <page-header navigationMode="menu">VANTELLE</page-header>
    <app-farm-selector />
    <ion-content>
      <br />
      <page-header navigationMode="back" actionLabel="EDIT">ANIMAL TREATMENTS</page-header>
      <br />
      <page-header navigationMode="back" actionLabel="EDIT"
        >FERTILISER/&#8203;EFFLUENT APPLICATIONS</page-header
      >
      <br />
      <page-header
        navigationMode="cancel"
        statusBarColor="darkText"
        actionLabel="REMOVE"
        actionLabelColor="danger"
      >
        ADD TREATMENT
        <app-stage-track [stages]="['Disease', 'Treatment']" [at]="1" />
      </page-header>
      <br />
      <page-header navigationMode="back" statusBarColor="darkText">TREATMENTS</page-header>
      <page-header statusBarColor="darkText" statusBarBackgroundColor="#F3F3F3"
        >10234 Totara Flat</page-header
      >
    </ion-content>
    <app-online-status-bar />
  `,
})
export class HeadersExhibit {}
