/*
 * Shows the exhibit that the hash of the address names, or a list of links when it names none. A
 * link only changes the hash, so the page is not reloaded; the listener loads the component and
 * the signal swaps the view.
 */
import { Component, type Type, signal } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonContent } from '@ionic/angular/ion-content';
import { IonNav } from '@ionic/angular/ion-nav';

import { exhibits } from './exhibits';

/** The building blocks of the screens in all their states, for looking at while working on them. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonContent, IonNav],
  template: `
    <ion-app>
      @if (exhibit(); as exhibit) {
        <ion-nav [root]="exhibit" />
      } @else {
        <div class="ion-page">
          <ion-content>
            <h1 class="heading">Gallery</h1>
            <div class="rows">
              @for (name of names; track name) {
                <a class="row low" [href]="'#' + name">{{ name }}</a>
              }
            </div>
          </ion-content>
        </div>
      }
    </ion-app>
  `,
})
export class GalleryComponent {
  protected readonly names = Object.keys(exhibits);
  protected readonly exhibit = signal<Type<unknown> | undefined>(undefined);

  constructor() {
    // The event does not fire for the address the page was loaded with, so show also runs once
    // directly.
    addEventListener('hashchange', () => void this.show());
    void this.show();
  }

  private async show() {
    // "#charts" becomes "charts". An empty or unknown name gives undefined, which brings back the
    // list.
    this.exhibit.set(await exhibits[location.hash.slice(1)]?.());
  }
}
