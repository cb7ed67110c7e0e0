/*
 * Checks the confirm dialog from the outside: a question is opened through the navigation service,
 * buttons are tapped in the real DOM, and the promised answer is compared. The clock stands still
 * at 15:30 on 10 March 2024, so the present half-day is the afternoon, which starts at 12:00. The
 * helpers ask and tap carry the tests: ask has to finish before a button can be found.
 */
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { nowAt } from '@/core/dates/time';
import { markup } from '@/core/texts/markup';
import type { Question } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import { providePages, startTestApp } from '@/testing/pages';

import { ConfirmModalPage } from './confirm-modal.page';

/**
 * The strings carry their own offset, so the result doesn't depend on the time zone of the machine
 * that runs the tests.
 */
const time = (iso: string) => new Date(iso).getTime();

describe('ConfirmModalPage', () => {
  beforeEach(async () => {
    const now = time('2024-03-10T15:30+13:00');
    // Providers have to be set before the app starts, because the test injector can't be
    // configured any more once it is in use.
    TestBed.configureTestingModule({
      providers: [
        providePages({ ConfirmModalPage: { ConfirmModalPage } }),
        { provide: Clock, useValue: { time: () => now, now: () => nowAt(now) } },
      ],
    });
    await startTestApp();
  });

  // The promise is wrapped in an object on purpose. An async function that returned it directly
  // would resolve only when the dialog closes, and the test would wait for a tap it had not made
  // yet.
  const ask = async (question: Question) => {
    const answer = TestBed.inject(NavigationService).openModal('ConfirmModalPage', question);
    await vi.waitUntil(() => document.querySelector('ion-modal > .ion-page'));
    return { answer };
  };
  const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('ion-modal button')];
  // An aria-label takes precedence over the visible text. A name that matches no button makes the
  // click throw, which fails the test.
  const tap = (name: string) =>
    buttons()
      .find((button) => (button.getAttribute('aria-label') ?? button.textContent.trim()) === name)!
      .click();

  // An empty dateString counts as none, so the first case falls back to the present half-day,
  // 12:00. Without a choice of AM or PM the answer is the start of the day, 00:00. A proposed day
  // without selectedAmPm means its morning.
  it.each([
    ['the half day it is now', { dateString: '' }, '2024-03-10T12:00+13:00'],
    ['today, when only a day is asked for', { showAmPm: false }, '2024-03-10T00:00+13:00'],
    ['the evening proposed', { dateString: '2024-03-08', selectedAmPm: 'pm' }, '2024-03-08T12:00+13:00'],
    ['the morning of the day proposed', { dateString: '2024-03-08' }, '2024-03-08T00:00+13:00'],
  ] as const)('answers untouched with %s', async (_what, question, expected) => {
    const { answer } = await ask({ confirmText: 'Return', showDate: true, ...question });
    tap('Return');
    expect(await answer).toEqual({ choice: 'Confirm', timestamp: time(expected) });
  });

  // A dateString alone doesn't put a timestamp in the answer; showDate has to be set for that.
  it('answers what was chosen, and no date that was not asked for', async () => {
    const { answer } = await ask({ confirmText: 'Return', showThreeTitter: true, dateString: '2024-03-08' });
    tap('Yes');
    tap('Return');
    expect(await answer).toEqual({ choice: 'Confirm', isThreeTitter: 'Yes' });
  });

  it.each(['Close', 'No, keep it'])('takes "%s" for a no', async (way) => {
    const { answer } = await ask({ modalTitle: 'REMOVE', confirmText: 'Yes', cancelText: 'No, keep it' });
    tap(way);
    expect(await answer).toBeUndefined();
  });

  // With takesNo, only the cancel button gives an answer of its own. Closing still gives
  // undefined, so the caller can tell the two apart.
  it.each([
    ['No', { choice: 'No' }],
    ['Close', undefined],
  ])('tells a no that was tapped from another way out, where that matters: "%s"', async (way, given) => {
    const question = { modalTitle: 'TREATMENT', confirmText: 'Complete', cancelText: 'No' };
    const { answer } = await ask({ ...question, takesNo: true });
    tap(way);
    expect(await answer).toEqual(given);
  });

  // The planned morning is over at 15:30, so no date is filled in. The first tap hits a disabled
  // button and does nothing. Once the planned time is tapped and the button is enabled, the second
  // tap answers with 00:00.
  it('waits for a date where the planned half-day is over', async () => {
    const planned = { isPlannedDate: true, dateString: '2024-03-10', selectedAmPm: 'am' } as const;
    const { answer } = await ask({ confirmText: 'Complete', showDate: true, ...planned });
    tap('Complete');
    tap('Planned: Sun\u00a010\u00a0Mar\u00a0AM');
    await vi.waitUntil(() => !buttons().some(({ disabled }) => disabled));
    tap('Complete');
    expect(await answer).toEqual({ choice: 'Confirm', timestamp: time('2024-03-10T00:00+13:00') });
  });

  // The b element belongs to the message, while the inserted name must appear as literal text, its
  // own angle brackets included. Without a title and button texts, the dialog has no button at
  // all.
  it('shows a name as it was typed', async () => {
    await ask({ modalMessage: markup`Remove <b>${'<i>Herd</i> & co'}</b>?` });
    expect(document.querySelector('ion-modal p')?.textContent).toBe('Remove <i>Herd</i> & co?');
    expect(buttons()).toEqual([]);
  });
});
