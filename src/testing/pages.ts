import { Component, type EnvironmentProviders, type Provider } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';

import { provideFramework } from '@/navigation/framework';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type PageTable, pageTableToken } from '@/navigation/page-loader';

/** Lets a test open these pages by name, with the framework's real stacks and modals. */
export function providePages(pages: Partial<PageTable>): (Provider | EnvironmentProviders)[] {
  return [provideFramework({ animated: false }), { provide: pageTableToken, useValue: pages }];
}

@Component({
  imports: [IonApp, IonNav, NavigationStack],
  template: `<ion-app><ion-nav appNavigationStack /></ion-app>`,
})
class EmptyApp {}

/** An app with only its root stack. It is in the document, since modal pages look for it there. */
export async function startTestApp(): Promise<ComponentFixture<unknown>> {
  document.body.replaceChildren();
  const fixture = TestBed.createComponent(EmptyApp);
  document.body.append(fixture.nativeElement as Element);
  await fixture.whenStable();
  return fixture;
}
