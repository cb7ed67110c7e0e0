/*
 * Presses the back key of a fake phone and watches what the real navigation does. The small pages
 * below differ in the hooks that BackButtonService asks, so each stands for one kind of answer:
 * step back, refuse to leave, or deal with the key itself. AboutPage lies at the bottom of the
 * stack in each test, so a count of 1 means that no other page is left.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { providePages, startTestApp } from '@/testing/pages';
import { startOnPhone } from '@/testing/start-on-phone';

import type { FakePhone } from '../../e2e/phone/fake-phone.ts';
import { BackButtonService } from './back-button.service';
import { SpinnerService } from './dialogs/spinner.service';
import { NavigationService } from './navigation.service';
import { Page } from './pages/page';

@Component({ selector: 'page-list', template: 'list ' })
class ListPage extends Page {}

@Component({ selector: 'page-form', template: 'form step {{ step }} ' })
class FormPage extends Page {
  step = 2;
  /**
   * Starting from step 2, one press leads to step 1, where this turns false and canGoBack decides
   * instead.
   */
  override canDoPrev = () => this.step > 1;
  override doPrev = () => void this.step--;
  override canGoBack = () => false;
}

@Component({ selector: 'page-detail', template: 'detail ' })
class DetailPage extends Page {}

@Component({ selector: 'page-new-record', template: 'new record ' })
class NewRecordPage extends Page {
  /**
   * Asked before any modal or page is closed; true ends the handling there.
   */
  override overrideBackButton = () => true;
}

@Component({ selector: 'page-notes', template: 'notes ' })
class NotesPage extends Page {
  readonly maxLength = input(0);
  override canGoBack = () => false;
}

describe('The back key', () => {
  let phone: FakePhone;
  let navigation: NavigationService;

  beforeAll(async () => {
    phone = await startOnPhone();
  });

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: providePages({
        AboutPage: { AboutPage: ListPage },
        AddTreatmentPage: { AddTreatmentPage: FormPage },
        TreatmentDetailPage: { TreatmentDetailPage: DetailPage },
        AddFeedProductPage: { AddFeedProductPage: NewRecordPage },
        OkModalPage: { OkModalPage: ListPage },
        NotesModalPage: { NotesModalPage: NotesPage },
      }),
    });
    await startTestApp();
    navigation = TestBed.inject(NavigationService);
    TestBed.inject(BackButtonService).initialize();
    await navigation.push('AboutPage');
    // The phone is shared by these tests, so an exitApp recorded in an earlier one would otherwise
    // count in the next.
    phone.calls.length = 0;
  });

  const press = async () => {
    await phone.pressBack();
    // The key's listener doesn't wait for the handler, so there is no promise to await. The
    // timeout lets the handler get under way, and idle then waits for the stack to settle.
    await new Promise((resolve) => setTimeout(resolve));
    await navigation.getActiveNavController().idle();
  };
  const pages = () => navigation.getActiveNavController().length();
  const hasEnded = () => phone.callsTo('App', 'exitApp').length > 0;

  it('leaves a page, and at the last one the app', async () => {
    await navigation.push('TreatmentDetailPage');
    await press();
    expect(pages()).toBe(1);
    expect(hasEnded()).toBe(false);
    // With one page left there is nothing to pop, so the handler goes on to exitApp.
    await press();
    expect(hasEnded()).toBe(true);
  });

  it('goes through the steps of a form, and does not leave it', async () => {
    await navigation.push('AddTreatmentPage');
    const form = navigation.getActiveNavController().currentPage() as FormPage;
    await press();
    // Finds no earlier step and canGoBack false, so neither the step nor the number of pages
    // changes.
    await press();
    expect([form.step, pages()]).toEqual([1, 2]);
  });

  it('is left to a page that deals with it', async () => {
    await navigation.push('AddFeedProductPage');
    await press();
    expect(pages()).toBe(2);
  });

  it('closes a dialog without an answer, but not one that must be answered', async () => {
    await navigation.push('TreatmentDetailPage');
    const isOpen = () => !!document.querySelector('ion-modal > .ion-page');
    // Not awaited yet, because the promise settles when the dialog closes, which takes the key
    // press below.
    const answer = navigation.openModal('OkModalPage', {});
    await vi.waitUntil(isOpen);
    await press();
    expect(await answer).toBeUndefined();
    // The first dialog has to be out of the document, or isOpen would take it for the second one.
    await vi.waitUntil(() => !isOpen());

    void navigation.openModal('NotesModalPage', { maxLength: 500 });
    await vi.waitUntil(isOpen);
    await press();
    expect(isOpen()).toBe(true);
    // The key doesn't reach past the dialog to the page beneath it either.
    expect(pages()).toBe(2);
  });

  it('does nothing while the app is busy', async () => {
    await navigation.push('TreatmentDetailPage');
    const spinner = TestBed.inject(SpinnerService);
    await spinner.showSpinnerSendingChanges();
    // The press is dropped, not kept for later: after the spinner has gone it takes another press
    // to leave the page.
    await press();
    expect(pages()).toBe(2);
    expect(document.querySelector('ion-loading')).toBeTruthy();
    await spinner.dismissSpinner();
    await press();
    expect(pages()).toBe(1);
  });
});
