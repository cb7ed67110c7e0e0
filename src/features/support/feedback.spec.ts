/*
 * Runs the feedback service against a fake server with a signed-in user. The tests read the text
 * from the recorded request, and check which answers make the promise resolve or reject.
 */
import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FeedbackService } from './feedback.service';

let server: FakeServer;
const send = () => TestBed.inject(FeedbackService).feedbackSubmit('Larger buttons, please');

beforeEach(async () => {
  server = await emptyDevice();
  await signIn();
});

it('tells who sent it, and leaves that and the text out of the log', async () => {
  const logged: unknown[] = [];
  const levels = ['log', 'info', 'warn', 'error'] as const;
  // Collects the arguments of four console methods instead of printing them, so that the test can
  // search them for the user's name and text.
  for (const level of levels) vi.spyOn(console, level).mockImplementation((...line) => logged.push(...line));
  server.answer('/FeedbackSubmit', { responseCode: '0' });
  await send();
  const [{ FeedbackSubmit }] = server.requestsTo('/FeedbackSubmit');
  const { feedbackText } = FeedbackSubmit as { feedbackText: string };
  expect(feedbackText).toMatch(
    /^Larger buttons, please\n\n\*\*Details\*\*\nApp: .+\nLogged-in Username: kim\n/,
  );
  // The end anchor makes this the last line of the text, with nothing after its line break.
  expect(feedbackText).toMatch(/\nLocal Last Data Update: 12:00:00pm, 1 January 1970\n$/);
  expect(logged.join()).not.toMatch(/kim|Larger/);
});

it.each([{ responseCode: '1' }, { responseCode: '-1' }])(
  'fails when the server answers %o',
  async (answer) => {
    server.answer('/FeedbackSubmit', answer);
    await expect(send()).rejects.toBeInstanceOf(AppError);
  },
);

// Neither answer has a response code. The caller gets an empty object for null as well, so it can
// read members without a check.
it.each([{}, null])('counts as sent when the server answers just %o', async (answer) => {
  server.answer('/FeedbackSubmit', () => answer);
  expect(await send()).toEqual({});
});
