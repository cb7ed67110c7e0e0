/*
 * Checks which failures AlertService shows, in which words, and when it ends a wait. Navigation
 * and spinner are replaced by mocks, so a dialog is seen as a call of openModal with its title and
 * message. A failure ends the wait even if it is hidden from the user, whereas a notice leaves the
 * spinner alone.
 */
import { TestBed } from '@angular/core/testing';

import { messages } from '@/core/configuration/messages';
import { AppError } from '@/core/errors/app-error';

import { NavigationService } from '../navigation.service';
import { AlertService } from './alert.service';
import { SpinnerService } from './spinner.service';

describe('AlertService', () => {
  const openModal = vi.fn();
  const dismissSpinner = vi.fn();
  let service: AlertService;

  beforeEach(() => {
    // Resetting also takes away the resolved value, so it is set anew for each test.
    openModal.mockReset().mockResolvedValue(undefined);
    dismissSpinner.mockReset().mockResolvedValue(undefined);
    TestBed.configureTestingModule({
      providers: [
        { provide: NavigationService, useValue: { openModal } },
        { provide: SpinnerService, useValue: { dismissSpinner } },
      ],
    });
    service = TestBed.inject(AlertService);
  });

  const httpError = new Error('time-out');

  // Title and message are chosen separately. A message of the error's own goes before the one for
  // an httpError, and an empty one counts as none, so the general text is shown.
  it.each([
    [{}, 'INFO', messages.unexpectedError],
    [{ httpError }, 'INFO', messages.serviceUnavailable],
    [{ httpError, userVisibleMessage: 'Wrong password' }, 'INFO', 'Wrong password'],
    [{ userVisibleTitle: 'PASSWORD' }, 'PASSWORD', messages.unexpectedError],
    [{ userVisibleMessage: '' }, 'INFO', messages.unexpectedError],
  ])('tells the failure %j as %s: %s', async (fields, modalTitle, modalMessage) => {
    await service.alert(Object.assign(new AppError(), fields));
    expect(dismissSpinner).toHaveBeenCalledOnce();
    expect(openModal).toHaveBeenCalledExactlyOnceWith('OkModalPage', { modalTitle, modalMessage });
  });

  it('says nothing of a hidden failure, but ends the wait', async () => {
    // The message is there to show that hideFromUser outweighs it.
    await service.alert(Object.assign(new AppError(), { hideFromUser: true, userVisibleMessage: 'x' }));
    expect(dismissSpinner).toHaveBeenCalledOnce();
    expect(openModal).not.toHaveBeenCalled();
  });

  it('gives a notice without ending the wait for a save', async () => {
    await service.info('Unable to log in');
    await service.infoOffline();
    // The second argument of each call holds the dialog's parameters, from which the title is
    // taken.
    expect(openModal.mock.calls.map(([, { modalTitle }]) => modalTitle)).toEqual([
      'INFO',
      messages.deviceOfflineTitle,
    ]);
    expect(dismissSpinner).not.toHaveBeenCalled();
  });

  it('passes on what is no message for a person', async () => {
    // A TypeError is not an AppError, so the promise rejects with the original error's text in its
    // message and no dialog opens.
    await expect(service.alert(new TypeError('x is undefined'))).rejects.toThrow(
      'AlertService.alert: uncaught error: TypeError: x is undefined',
    );
    expect(openModal).not.toHaveBeenCalled();
  });
});
