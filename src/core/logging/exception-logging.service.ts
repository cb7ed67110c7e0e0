/*
 * Copies the app's log lines and a summary block to the phone's crash log and then records the
 * error. Unhandled exceptions and dumps that the user asks for both go through
 * `submitUnhandledException`. Recording doesn't end the app; that is left to `flushLogsAndExit`,
 * which crashes it on purpose after a delay.
 */
import { inject, Injectable } from '@angular/core';

import { AppVersionService } from '@/core/device/app-version.service';
import { DeviceService } from '@/core/device/device.service';
import { LocationService } from '@/core/device/location.service';
import { addToCrashLog, crash, recordError } from '@/platform/crash-reports';
import { PlatformService } from '@/platform/platform.service';

import { LoggerService } from './logger.service';
import { stackFrames } from './stack-frames';
import { withoutSecrets } from './without-secrets';

const rule = '*'.repeat(88);
/**
 * Other platforms get all the lines.
 */
const newestLinesOnIOS = 70;
const timeToDeliver = 3000;

/** Turns the newest log lines and an error into a crash report. */
@Injectable({ providedIn: 'root' })
export class ExceptionLoggingService {
  private readonly appVersionService = inject(AppVersionService);
  private readonly deviceService = inject(DeviceService);
  private readonly locationService = inject(LocationService);
  private readonly loggerService = inject(LoggerService);
  private readonly platformService = inject(PlatformService);

  logUnhandledException(error: unknown): void {
    this.submitUnhandledException('This exception was visible to the user!!!', error);
  }

  logDump(): void {
    this.submitUnhandledException('This is a user initiated log dump');
  }

  submitUnhandledException(summary: string, error?: unknown): void {
    // The order matters: the lines and the summary are in the crash log before the error is
    // recorded.
    this.sendRecentLines();
    // Only `undefined` means that there is no error. A thrown `null` still counts as one, with the
    // text "null".
    const text = error === undefined ? undefined : withoutSecrets(String(error));
    for (const line of this.summaryBlock(summary, text)) sendToCrashLog(line);
    this.recordError(text ?? summary, error);
  }

  /** The phone sends a report when the app next starts after a crash, so the app ends with one. */
  flushLogsAndExit(): void {
    if (this.platformService.isBrowser()) {
      console.warn('ExceptionLoggingService.flushLogsAndExit: not supported in a browser, restarting');
      this.locationService.restartApp();
      return;
    }
    console.log(`ExceptionLoggingService.flushLogsAndExit: in ${timeToDeliver} ms`);
    // The method returns at once, and the app keeps running until the time is up.
    setTimeout(() => {
      console.log('ExceptionLoggingService.flushLogsAndExit: ending the app');
      crash('Logs flushed');
    }, timeToDeliver);
  }

  private sendRecentLines(): void {
    const lines = this.loggerService.prettyPrintLogs();
    // Of 100 lines, iOS gets those from index 30 on. With 50 lines the difference is -20, which
    // `slice` would take as "the last 20", so `Math.max` makes it 0 and all 50 are sent.
    const start = this.platformService.isIOS() ? Math.max(0, lines.length - newestLinesOnIOS) : 0;
    console.log(`ExceptionLoggingService: sending ${lines.length} lines from line ${start} on`);
    for (const line of lines.slice(start)) sendToCrashLog(line);
  }

  private summaryBlock(summary: string, error?: string): string[] {
    // A dump has no exception line, and an unknown version leaves its label without a value.
    return [
      rule,
      summary,
      ...(error === undefined ? [] : [`Exception: ${error}`]),
      `App Version: ${this.appVersionService.getAppVersion() ?? ''}`,
      `Device ID: ${this.deviceService.getDeviceID()}`,
      'User ID: <No Support Yet for Logged-In User>',
      rule,
    ];
  }

  private recordError(message: string, error: unknown): void {
    console.log('ExceptionLoggingService: recording ', message);
    // Without an error there is no stack to read, and on iOS the message is recorded alone.
    if (error === undefined || this.platformService.isIOS()) {
      recordError(message);
      return;
    }
    // If the stack can't be turned into frames, the reason goes to the crash log and the message
    // is still recorded, without frames.
    try {
      recordError(message, stackFrames(error));
    } catch (failure) {
      const text = `fromError failed with error: ${failure}`;
      console.error(text);
      sendToCrashLog(text);
      recordError(message);
    }
  }
}

/**
 * Adds a text of several lines, such as an error with line breaks, as one entry for each line.
 */
function sendToCrashLog(text: string): void {
  for (const line of text.split(/\r?\n/)) addToCrashLog(line);
}
