/*
 * Checks how links from other apps are followed while nobody is logged in: which ones ask the
 * user, which open a page, and which are ignored as repeats. Links come in through a fake phone,
 * and the results are read from the open questions, the published passwords, the page stack and
 * the phone's records. The tests share one phone, but get new questions, passwords and services.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { providePages, startTestApp } from '@/testing/pages';
import { emptyDevice } from '@/testing/signed-in';
import { startOnPhone } from '@/testing/start-on-phone';

import type { FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { AlertService } from '../dialogs/alert.service';
import { type Answer } from '../modals';
import { NavigationService } from '../navigation.service';
import { Page } from '../pages/page';
import { CustomUrlSchemeService } from './custom-url-scheme.service';
import { type ExternalAppDefinition } from './external-app-definition.service';
import { type LaunchParameters } from './launch-parameters';

@Component({ template: '' })
class SomePage extends Page {}

@Component({ template: '' })
class InstallPage extends Page {
  readonly externalAppDefinition = input<ExternalAppDefinition>();
  readonly appLaunchParameters = input<LaunchParameters>();
}

let phone: FakePhone;
/** The open questions, each to be answered. */
let questions: ((answer?: Answer) => void)[];
let passwords: string[];

beforeAll(async () => {
  phone = await startOnPhone();
});

beforeEach(async () => {
  phone.connect();
  await emptyDevice();
  questions = [];
  passwords = [];
  // Stays pending until a test calls the stored resolver. For that long, the link counts as being
  // followed.
  const confirm = () => new Promise((answer) => questions.push(answer));
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { confirm } },
      providePages({ LoginPage: { LoginPage: SomePage }, InstallAppPage: { InstallAppPage: InstallPage } }),
    ],
  });
  await startTestApp();
  await TestBed.inject(NavigationService).setRoot('LoginPage');
  TestBed.inject(EventService).subscribe('autoLoginRequested', (_, password) => passwords.push(password));
  await TestBed.inject(CustomUrlSchemeService).initialize();
  // Until this check has run, `receive` only keeps a link as pending. Afterwards it handles links
  // at once, which the tests rely on.
  await TestBed.inject(CustomUrlSchemeService).checkLaunchParametersOnStartOrResume();
});

const open = (query: string) => phone.openLink(`corvanevantelle://?${query}`);
const pages = () => TestBed.inject(NavigationService).getActiveNavController().length();

it('asks once about a link that comes again, and signs on once with its password', async () => {
  const link = 'userName=aroha&otp=246810';
  await Promise.all([open(link), open(link)]);
  await vi.waitFor(() => expect(questions).toHaveLength(1));
  questions[0]();
  // No answer means no, after which the link can be followed again. That takes effect shortly
  // after the answer, so the link is sent until it raises the second question.
  await vi.waitFor(async () => {
    await open(link);
    expect(questions).toHaveLength(2);
  });
  questions[1]({ choice: 'Confirm' });
  await vi.waitFor(() => expect(passwords).toEqual(['246810']));
  // Its password is in use now, so this link stays ignored. The next one has another `otp` and
  // counts as new: the questions go from 2 to 3, not to 4.
  await open(link);
  await open('userName=aroha&otp=135790');
  await vi.waitFor(() => expect(questions).toHaveLength(3));
});

it('opens one page for an app that isn’t there, however often a link comes from it', async () => {
  const link = 'originatingApp=kestrow&destination=default';
  await Promise.all([open(link), open(link)]);
  await vi.waitFor(() => expect(pages()).toBe(2));
  await open(link);
  // The simultaneous pair led to one call, so the second shows that the later link was followed
  // too, and still added no page.
  await vi.waitFor(() => expect(phone.callsTo('AppLauncher', 'canOpenUrl')).toHaveLength(2));
  await TestBed.inject(NavigationService).getActiveNavController().idle();
  expect(pages()).toBe(2);
});

it('needs no question for the answer to any of its own requests', async () => {
  phone.installedApps.add('nz.co.wexmoor.kestrow');
  phone.openedAddresses.length = 0;
  for (const requests of [1, 2]) {
    await open('originatingApp=kestrow&destination=default');
    await vi.waitFor(() => expect(phone.openedAddresses).toHaveLength(requests));
  }
  // Plays the other app's answer: the query string of each request comes back with the request's
  // index as its password, so 0 and 1. The first request must still be awaited after the second
  // was made.
  for (const [otp, address] of phone.openedAddresses.entries()) {
    await open(`${new URL(address).searchParams.get('originalLaunchQueryString')}&otp=${otp}`);
  }
  await vi.waitFor(() => expect(passwords).toEqual(['0', '1']));
  expect(questions).toEqual([]);
});
