import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import type { Page } from '@/navigation/pages/page';
import { SaveRunner } from './save-runner';

const steps: string[] = [];

beforeEach(() => {
  steps.length = 0;
  const step = (name: string) => async () => void steps.push(name);
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { alert: step('alert') } },
      {
        provide: SpinnerService,
        useValue: { showSpinnerSendingChanges: step('spinner'), dismissSpinner: step('spinner away') },
      },
    ],
  });
});

describe('Saving a form', () => {
  let isOpen: boolean;
  const form = { isPageOpen: () => isOpen } as Page;
  const save = (result: Promise<object>) =>
    TestBed.inject(SaveRunner).run(form, {
      save: () => {
        steps.push('save');
        return result;
      },
      saved: () => steps.push('tell'),
      goOn: () => steps.push('go on'),
    });

  beforeEach(() => {
    isOpen = true;
  });

  it('happens once, whoever touches the button twice', async () => {
    await Promise.all([save(Promise.resolve({})), save(Promise.resolve({}))]);
    expect(steps).toEqual(['spinner', 'save', 'spinner away', 'tell', 'go on']);
  });

  it('can be tried again after a failure', async () => {
    await save(Promise.reject(new AppError()));
    expect(steps).toEqual(['spinner', 'save', 'alert']);
    await save(Promise.resolve({}));
    expect(steps.at(-1)).toBe('go on');
  });

  it('leads nowhere when the form was left meanwhile', async () => {
    isOpen = false;
    await save(Promise.resolve({}));
    expect(steps.at(-1)).toBe('tell');
  });
});
