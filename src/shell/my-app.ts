import { Component } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';

import { NavigationStack } from '@/navigation/navigation-stack';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav, NavigationStack],
  template: `<ion-app><ion-nav appNavigationStack /></ion-app>`,
})
export class MyApp {}
