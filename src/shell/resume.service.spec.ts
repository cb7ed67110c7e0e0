import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { AppExitService } from '@/navigation/errors/app-exit.service';
import { CustomUrlSchemeService } from '@/navigation/launch/custom-url-scheme.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { farmTime } from '@/testing/farm-time';
import { startOnPhone } from '@/testing/phone';

import type { PretendPhone } from '../../e2e/phone/pretend-phone.ts';
import { ResumeService } from './resume.service';

describe('When the app comes back', () => {
  let phone: PretendPhone;
  let news: string[];
  let session: object | null;
  let downloads: boolean;

  beforeAll(async () => {
    phone = await startOnPhone();
  });

  beforeEach(() => {
    vi.useFakeTimers({ now: farmTime('2026-03-04 11:00') });
    [session, downloads] = [{}, false];
    // The services of earlier tests hear the phone too, and tell their own list.
    const told: string[] = (news = []);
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
              told.push('refresh');
              if (downloads) events.publish('feed:refreshed');
            },
          }),
          deps: [EventService],
        },
      ],
    });
    const events = TestBed.inject(EventService);
    events.subscribe('feed:refreshed', () => told.push('new data'));
    events.subscribe('user:upgrade-not-required', () => told.push('no upgrade'));
    events.subscribe('app:resumed', () => told.push('resumed'));
    TestBed.inject(ResumeService).initialize();
  });

  afterEach(() => vi.useRealTimers());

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
      told: ['refresh', 'no upgrade', 'resumed'],
    },
    {
      what: 'offline in another half-day, its screens load again',
      time: '2026-03-04 12:10',
      told: ['new data', 'refresh', 'no upgrade', 'resumed'],
    },
    {
      what: 'online in another half-day, they load at once, and again with the news',
      time: '2026-03-05 06:00',
      online: true,
      told: ['new data', 'refresh', 'new data', 'no upgrade', 'resumed'],
    },
    {
      what: 'signed out, only the upgrade is checked',
      time: '2026-03-05 06:00',
      user: null,
      told: ['no upgrade', 'resumed'],
    },
    { what: 'after a fatal error, nothing starts any more', time: '2026-03-05 06:00', fatal: true, told: [] },
  ])('$what', async ({ time, online = false, user = {}, fatal = false, told }) => {
    [downloads, session] = [online, user];
    TestBed.inject(AppExitService).userNotified = fatal;
    await comeBack(time);
    expect(news).toEqual(told);
  });

  it('screens load again at each noon and midnight, and the news comes, until it goes away', async () => {
    const twice = ['new data', 'refresh', 'new data', 'refresh'];
    await vi.advanceTimersByTimeAsync(59 * 60_000);
    expect(news).toEqual([]);
    await vi.advanceTimersByTimeAsync(13 * 3_600_000);
    expect(news).toEqual(twice);
    await phone.pause();
    await vi.advanceTimersByTimeAsync(13 * 3_600_000);
    expect(news).toEqual(twice);

    await comeBack('2026-03-06 11:00');
    news.length = 0;
    await vi.advanceTimersByTimeAsync(14 * 3_600_000);
    expect(news).toEqual(twice);
  });
});
