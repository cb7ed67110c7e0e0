import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { TabsService } from '@/navigation/tabs.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { button, canUse, field, tap, type } from '@/testing/fields';

import { type FormCounts } from './form-counts';
import { FormStepDirective } from './form-step.directive';
import { RecordFormComponent } from './record-form.component';
import { RecordFormPage } from './record-form-page';

@Component({
  imports: [FormStepDirective, InputNumericComponent, RecordFormComponent, YesNoComponent],
  template: `
    <app-record-form title="ADD" cancelQuestion="Really?" [counts]="counts" (save)="saves = saves + 1">
      <section formStep="Cow" screenPart="Step1" [isComplete]="!!cow()">
        <app-input-numeric label="Number" maxWholeDigits="3" [(value)]="cow" />
      </section>
      <section formStep="Care" screenPart="Step2" [isComplete]="canSave()">
        <app-yes-no label="Milk" [required]="true" [(value)]="answer" />
      </section>
    </app-record-form>
  `,
})
class AddPage extends RecordFormPage {
  readonly cow = signal<number | null>(null);
  readonly canSave = signal(true);
  readonly answer = signal<string | null>('');
  saves = 0;
  readonly counts: FormCounts = {
    start: ['AddDrenchStart'],
    next: 'AddDrenchNext',
    previous: 'AddDrenchPrevious',
    cancel: ['AddDrenchAnimalsCancel', 'AddDrenchCancel'],
    screen: (step, isMove) => `AddDrenchTreatment_${step}${isMove ? '' : ' again'}`,
  };
  readonly focusOnReturn = (element: HTMLElement) => this.recordForm().focusOnReturn(element);
}

async function open() {
  const log: string[] = [];
  const count = (name: string) => void log.push(name);
  const confirm = vi.fn(async (): Promise<unknown> => undefined);
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { confirm } },
      { provide: FirebaseAnalyticsService, useValue: { trackEvent: count, trackView: count } },
      { provide: FarmService, useValue: { loadCurrentFarmSummary: async () => undefined } },
      { provide: TabsService, useValue: {} },
      {
        provide: NavigationStack,
        useValue: {
          pop: async () => count('left'),
          pageOpened: () => undefined,
          pageClosed: () => undefined,
        },
      },
    ],
  });
  const fixture = TestBed.createComponent(AddPage);
  const element = fixture.nativeElement as HTMLElement;
  document.body.append(element);
  await fixture.whenStable();
  const enter = () => element.dispatchEvent(new Event('ionViewDidEnter'));
  return { fixture, page: fixture.componentInstance, log, confirm, enter };
}

it('leads through its steps and back, and keeps what was entered', async () => {
  const { fixture, page, log } = await open();
  expect(button(fixture, 'Next').ariaDisabled).toBe('true');
  await type(fixture, 'Number', '12');
  await tap(fixture, 'Next');
  expect(field(fixture, 'Number')).toBeUndefined();
  await tap(fixture, 'Yes');

  expect([page.canGoBack(), page.canDoPrev()]).toEqual([false, true]);
  page.doPrev();
  await fixture.whenStable();
  expect(page.canDoPrev()).toBe(false);
  expect(field(fixture, 'Number')?.value).toBe('12');
  expect(page.answer()).toBe('Yes');

  await tap(fixture, 'Next');
  await tap(fixture, 'Save');
  expect(page.saves).toBe(1);
  const forward = ['AddDrenchNext', 'AddDrenchTreatment_Step2'];
  const back = ['AddDrenchTreatment_Step1', 'AddDrenchPrevious'];
  expect(log).toEqual(['AddDrenchStart', ...forward, ...back, ...forward]);
});

it('goes no step too far when two taps are handled before it is drawn again', async () => {
  const { fixture, page } = await open();
  const tapTwice = async (name: string) => {
    const tapped = button(fixture, name);
    tapped.click();
    tapped.click();
    await fixture.whenStable();
  };
  page.canSave.set(false);
  await type(fixture, 'Number', '12');
  await tapTwice('Next');
  expect([page.saves, button(fixture, 'Save').ariaDisabled]).toEqual([0, 'true']);
  await tapTwice('Prev');
  expect(field(fixture, 'Number')?.value).toBe('12');
});

it('waits for what the same tap has emptied, by leaving a field', async () => {
  const { fixture, page } = await open();
  await type(fixture, 'Number', '12');
  await tap(fixture, 'Next');
  page.canSave.set(false);
  await tap(fixture, 'Save');
  expect(page.saves).toBe(0);
});

it('waits while a number is too long to be saved', async () => {
  const { fixture } = await open();
  const canGoOn = async (typed: string) => {
    await type(fixture, 'Number', typed);
    return canUse(fixture, 'Next');
  };
  expect([await canGoOn('1200'), await canGoOn('120')]).toEqual([false, true]);
});

it('leads who presses the button too early to what it waits for', async () => {
  const { fixture, page } = await open();
  const shown: string[] = [];
  Element.prototype.scrollIntoView = function (this: Element) {
    shown.push(this.textContent.trim());
  };
  await tap(fixture, 'Next');
  // A phone's keyboard stays closed, but a screen reader tells what is asked.
  expect(document.activeElement).toBe(field(fixture, 'Number')!.closest('label'));
  document.documentElement.classList.add('uses-keys');
  await tap(fixture, 'Next');
  expect(document.activeElement).toBe(field(fixture, 'Number'));
  document.documentElement.classList.remove('uses-keys');
  await type(fixture, 'Number', '0');
  await tap(fixture, 'Next');

  await type(fixture, 'Number', '12');
  await tap(fixture, 'Next');
  page.canSave.set(false);
  await fixture.whenStable();
  await tap(fixture, 'Save');
  expect(document.activeElement!.ariaLabel).toBe('Milk, required');
  expect(shown).toEqual(['Number', 'Number', 'Number', 'Milk No  Yes']);
  expect(page.saves).toBe(0);
});

it('asks before CANCEL, and counts on which step the person gave up', async () => {
  const { fixture, log, confirm } = await open();
  await type(fixture, 'Number', '12');
  await tap(fixture, 'Next');
  log.length = 0;
  await tap(fixture, 'CANCEL');
  expect(log).toEqual([]);
  confirm.mockResolvedValue({ choice: 'Confirm' });
  await tap(fixture, 'CANCEL');
  expect(log).toEqual(['AddDrenchCancel', 'left']);
});

it('moves the cursor where a field wants it when the page comes back', async () => {
  const { fixture, page, log, enter } = await open();
  const input = field(fixture, 'Number')!;
  page.focusOnReturn(input);
  enter();
  expect(document.activeElement).toBe(input);
  expect(log.at(-1)).toBe('AddDrenchTreatment_Step1 again');
  input.blur();
  enter();
  expect(document.activeElement).not.toBe(input);
});
