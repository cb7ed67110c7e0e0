/*
 * Shows one fixed line of text, without any state or logic.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

@Component({
  selector: 'page-empty',
  imports: [IonContent],
  template: `<ion-content><p>Almost empty</p></ion-content>`,
})
export class EmptyPage {}
