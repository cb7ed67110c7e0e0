/*
 * Tests the path of a console line from the wrapped console through the logger's buffer to the
 * crash report. `start` sets up a console of mocks and a fixed clock, then lets the logger wrap
 * it. The first test runs as in a browser, while the others share one fake phone, whose recorded
 * calls show what was sent. The console is global, so it is put back after each test.
 */
import { TestBed } from '@angular/core/testing';

import { BUILD_MODE } from '@/core/configuration/build-values';
import { Clock } from '@/core/dates/clock';
import { LocationService } from '@/core/device/location.service';
import { PlatformService } from '@/platform/platform.service';
import { startOnPhone } from '@/testing/start-on-phone';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { ExceptionLoggingService } from './exception-logging.service';
import { LoggerService } from './logger.service';

/**
 * A copy of the methods, made before a logger wraps them.
 */
const untouched = { ...console };
const shown = vi.fn();

function start(buildMode = 'prod'): LoggerService {
  // The mocks must be in place before `initLogging`, which keeps whatever it finds as the method
  // to echo to. Starting from `untouched` also keeps wrappers from piling up from test to test.
  Object.assign(console, untouched, { log: shown, error: shown, warn: shown });
  TestBed.configureTestingModule({
    providers: [
      { provide: BUILD_MODE, useValue: buildMode },
      { provide: Clock, useValue: { time: () => Date.UTC(2026, 6, 1, 19, 4, 5, 6) } },
    ],
  });
  // The clock stands still at 19:04:05.006 UTC; the expected lines show it twelve hours ahead, as
  // 07:04 on the next day.
  const logger = TestBed.inject(LoggerService);
  logger.initLogging();
  // `initLogging` writes to the console too, and those calls would be counted with the ones under
  // test.
  shown.mockClear();
  return logger;
}

const crashLog = (phone: FakePhone) =>
  phone.callsTo('FirebaseCrashlytics', 'log').map(({ message }) => message as string);

afterEach(() => Object.assign(console, untouched));

it('leaves the console alone in a browser, and restarts the app instead of ending it', () => {
  const logger = start();
  console.log('line');
  expect(shown).toHaveBeenCalledWith('line');
  expect(logger.prettyPrintLogs()).toEqual([]);
  // Replaced by a mock, so that the test run itself isn't restarted.
  const restartApp = vi.spyOn(TestBed.inject(LocationService), 'restartApp').mockReturnValue();
  TestBed.inject(ExceptionLoggingService).flushLogsAndExit();
  expect(restartApp).toHaveBeenCalledOnce();
});

describe('on a phone', () => {
  let phone: FakePhone;
  beforeAll(async () => (phone = await startOnPhone()));
  // The phone is started once for all tests here, so its list of calls is emptied in place before
  // each.
  beforeEach(() => (phone.calls.length = 0));

  it('keeps the newest thousand lines, and shows none in a production build', () => {
    const logger = start();
    for (let line = 1; line <= 1001; line++) console.log('line', line);
    const lines = logger.prettyPrintLogs();
    expect([lines.length, lines[0], lines.at(-1)]).toEqual([
      1000,
      '2026-07-02 07:04:05.006: Log: line 2',
      '2026-07-02 07:04:05.006: Log: line 1001',
    ]);
    expect(shown).not.toHaveBeenCalled();
  });

  it.each([
    ['values of every kind', ['a', 1, undefined, null, true], 'a 1   true'],
    ['no contents of records', ['saved', { cow: 412 }, [412]], 'saved [object Object] [object Array]'],
    ['what went wrong', ['failed: ', new TypeError('no farm')], 'failed:  TypeError: no farm'],
    [
      'no one-time password',
      ['vantelle://?otp=s3%2Bcret&userName=jo'],
      'vantelle://?otp=[hidden]&userName=jo',
    ],
    [
      'none inside another link',
      ['?originalLaunchQueryString=a%3D1%26otp%3Ds3cret%26b%3D2'],
      '?originalLaunchQueryString=a%3D1%26otp%3D[hidden]%26b%3D2',
    ],
    ['no token', ['{"token":"s3cret","userID":42}'], '{"token":"[hidden]","userID":42}'],
  ])('logs %s', (_, values, message) => {
    // Any mode but "prod" echoes. The console gets the values as they were passed, while the
    // buffer gets the text without secrets.
    const logger = start('dev');
    console.warn(...values);
    expect(shown).toHaveBeenCalledWith(...values);
    expect(logger.prettyPrintLogs().at(-1)).toBe(`2026-07-02 07:04:05.006: Warn: ${message}`);
  });

  it('reports an error with the lines before it and the place where it happened', async () => {
    start();
    // One entry in the buffer, but two lines in the crash log: the report is split at line breaks,
    // and the "\r" is gone.
    console.log('first\r\nsecond');
    TestBed.inject(ExceptionLoggingService).logUnhandledException(new TypeError('no farm'));
    await vi.waitFor(() => expect(phone.callsTo('FirebaseCrashlytics', 'recordException')).toHaveLength(1));

    // The last nine are the two halves of the message above and the seven lines that the report
    // adds.
    const lines = crashLog(phone);
    expect(lines.slice(-9)).toEqual([
      '2026-07-02 07:04:05.006: Log: first',
      'second',
      '*'.repeat(88),
      'This exception was visible to the user!!!',
      'Exception: TypeError: no farm',
      'App Version: ',
      'Device ID: Android-3f1c9a77',
      'User ID: <No Support Yet for Logged-In User>',
      '*'.repeat(88),
    ]);
    const [{ message, stacktrace }] = phone.callsTo('FirebaseCrashlytics', 'recordException');
    expect(message).toBe('TypeError: no farm');
    expect(stacktrace[0].fileName).toContain('logging.spec');
    expect(stacktrace[0].lineNumber).toBeGreaterThan(0);
  });

  it('reports an error without a stack all the same', async () => {
    start();
    // A thrown text has no stack to read. The report still goes out with its message alone, and
    // the failed attempt is noted as the last line of the log.
    TestBed.inject(ExceptionLoggingService).logUnhandledException('EXIT');
    await vi.waitFor(() =>
      expect(phone.callsTo('FirebaseCrashlytics', 'recordException')).toEqual([{ message: 'EXIT' }]),
    );
    expect(crashLog(phone).at(-1)).toContain('fromError failed with error: ');
  });

  it('sends the newest 70 lines from an iPhone', async () => {
    const logger = start();
    vi.spyOn(TestBed.inject(PlatformService), 'isIOS').mockReturnValue(true);
    for (let line = 1; line <= 500; line++) console.log('line', line);
    // Shows that the buffer still has all the lines, so the limit of 70 applies to sending, not to
    // storing.
    expect(logger.prettyPrintLogs().length).toBeGreaterThanOrEqual(500);
    TestBed.inject(ExceptionLoggingService).logDump();
    await vi.waitFor(() =>
      expect(phone.callsTo('FirebaseCrashlytics', 'recordException')).toEqual([
        { message: 'This is a user initiated log dump' },
      ]),
    );
    const lines = crashLog(phone);
    expect(lines).toHaveLength(70 + 6);
    expect([lines[0], lines[69]]).toEqual([
      expect.stringContaining('Log: line 431'),
      expect.stringContaining('Log: line 500'),
    ]);
  });

  it('ends the app three seconds later, so that the report is sent', async () => {
    start();
    // Switched on after `start`, so that just the wait before the crash runs on fake time.
    vi.useFakeTimers();
    TestBed.inject(ExceptionLoggingService).flushLogsAndExit();
    // One millisecond short of the three seconds: nothing may have ended yet, and the next step
    // reaches 3000.
    await vi.advanceTimersByTimeAsync(2999);
    expect(phone.callsTo('FirebaseCrashlytics', 'crash')).toHaveLength(0);
    await vi.advanceTimersByTimeAsync(1);
    expect(phone.callsTo('FirebaseCrashlytics', 'crash')).toHaveLength(1);
    vi.useRealTimers();
  });
});
