import { Component, provideZonelessChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { provideIonicAngular } from '@ionic/angular/provide';

import { EmptyPage } from './empty.page';
import type * as work from './work';

declare global {
  interface Window {
    /** Loads parts that the empty page doesn't need. */
    baselineWork(): Promise<typeof work>;
  }
}

/** The smallest app with this framework: one stack with an empty page. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav],
  template: `<ion-app><ion-nav [root]="emptyPage" /></ion-app>`,
})
class BaselineApp {
  protected readonly emptyPage = EmptyPage;
}

window.baselineWork = () => import('./work');
void bootstrapApplication(BaselineApp, {
  providers: [provideZonelessChangeDetection(), provideIonicAngular()],
});
