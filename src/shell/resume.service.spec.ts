/*
 * Drives a ResumeService through pauses and resumes of a fake phone, under a faked clock that
 * starts each test at 11:00. Session, launch parameters and download are faked, while the check of
 * the half-day is left as it is. Every subscriber, and the faked refresh, adds a word to one list,
 * so comparing the list with an array checks both what happened and in which order. The words 'new
 * data' before 'refresh' come from the clock check, those after it from the download.
 */
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { AppExitService } from '@/navigation/errors/app-exit.service';
import { CustomUrlSchemeService } from '@/navigation/launch/custom-url-scheme.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { farmTime } from '@/testing/farm-time';
import { startOnPhone } from '@/testing/start-on-phone';

import type { FakePhone } from '../../e2e/phone/fake-phone.ts';
import { ResumeService } from './resume.service';

describe('When the app comes back', () => {
  let phone: FakePhone;
  let published: string[];
  let session: object | null;
  let downloads: boolean;

  beforeAll(async () => {
    phone = await startOnPhone();
  });

  beforeEach(() => {
    vi.useFakeTimers({ now: farmTime('2026-03-04 11:00') });
    // Signed in and without new data from the server, unless a test sets otherwise. The fakes read
    // both variables when they are called, so a test can still change them after this setup.
    [session, downloads] = [{}, false];
    // The services of earlier tests still run: each has its own list.
    const own: string[] = (published = []);
    TestBed.configureTestingModule({
      providers: [
        {
          provide: CustomUrlSchemeService,
          useValue: { checkLaunchParametersOnStartOrResume: async () => undefined },
        },
        { provide: UserSessionService, useValue: { loadSession: async () => session } },
        {
          provide: RefreshService,
          useFactory: (events: EventService) => ({
            refresh: async () => {
              own.push('refresh');
              // Publishing comes after the push, so a download shows up as 'refresh' followed by
              // 'new data'.
              if (downloads) events.publish('feed:refreshed');
            },
          }),
          deps: [EventService],
        },
      ],
    });
    // The subscriptions are made before the service is initialized, so that nothing it sets off is
    // missed.
    const events = TestBed.inject(EventService);
    events.subscribe('feed:refreshed', () => own.push('new data'));
    events.subscribe('user:upgrade-not-required', () => own.push('no upgrade'));
    events.subscribe('app:resumed', () => own.push('resumed'));
    TestBed.inject(ResumeService).initialize();
  });

  afterEach(() => vi.useRealTimers());

  // The clock is set while the app is paused. Setting it fires no timers, unlike advancing it, so
  // the night passes as on a sleeping phone. The last 10 ms let the chain of promises behind the
  // resume finish before a test looks at the list.
  const comeBack = async (time: string) => {
    await phone.pause();
    vi.setSystemTime(farmTime(time));
    await phone.resume();
    await vi.advanceTimersByTimeAsync(10);
  };

  it.each([
    {
      what: 'in the same half-day, all is as it was',
      time: '2026-03-04 11:50',
      expected: ['refresh', 'no upgrade', 'resumed'],
    },
    {
      what: 'offline in another half-day, its screens load again',
      time: '2026-03-04 12:10',
      expected: ['new data', 'refresh', 'no upgrade', 'resumed'],
    },
    {
      what: 'online in another half-day, they load at once, and again after the download',
      time: '2026-03-05 06:00',
      online: true,
      expected: ['new data', 'refresh', 'new data', 'no upgrade', 'resumed'],
    },
    {
      what: 'signed out, only the upgrade is checked',
      time: '2026-03-05 06:00',
      user: null,
      expected: ['no upgrade', 'resumed'],
    },
    {
      what: 'after a fatal error, nothing starts any more',
      time: '2026-03-05 06:00',
      fatal: true,
      expected: [],
    },
  ])('$what', async ({ time, online = false, user = {}, fatal = false, expected }) => {
    // The default for the user replaces undefined but not null, so the case with null stays signed
    // out.
    [downloads, session] = [online, user];
    TestBed.inject(AppExitService).userNotified = fatal;
    await comeBack(time);
    expect(published).toEqual(expected);
  });

  it('screens load again at each noon and midnight, and changes are downloaded, until it is paused', async () => {
    // Two pairs, one for noon and one for midnight. Nothing is downloaded here, so no 'new data'
    // follows a 'refresh'.
    const twice = ['new data', 'refresh', 'new data', 'refresh'];
    // It is 11:59 after this step, a minute before the first change of half-day. The 13 hours
    // after it end at 00:59, past noon and midnight.
    await vi.advanceTimersByTimeAsync(59 * 60_000);
    expect(published).toEqual([]);
    await vi.advanceTimersByTimeAsync(13 * 3_600_000);
    expect(published).toEqual(twice);
    await phone.pause();
    await vi.advanceTimersByTimeAsync(13 * 3_600_000);
    expect(published).toEqual(twice);

    await comeBack('2026-03-06 11:00');
    // Coming back has itself filled the list. Once it is emptied, the 14 hours from 11:00 to 01:00
    // must give the two pairs again, which shows that the timer has restarted and runs once, not
    // twice.
    published.length = 0;
    await vi.advanceTimersByTimeAsync(14 * 3_600_000);
    expect(published).toEqual(twice);
  });

  it('screens load again once the network has set the clock of the open app right', async () => {
    // The clock jumps over a noon and a midnight without firing a timer. One pair is expected
    // within the next minute, not one for each boundary passed.
    vi.setSystemTime(farmTime('2026-03-05 07:00'));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(published).toEqual(['new data', 'refresh']);
  });
});
