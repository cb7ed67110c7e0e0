/*
 * Copies what the app writes to the console, outside a browser, into a buffer in memory and to the
 * beta-testing service. `initLogging` puts wrappers in place of the console's own methods, so
 * lines written before that call aren't kept. A wrapped call turns its values into one text, blots
 * out secrets, and only then stores the text and passes it on. `prettyPrintLogs` reads the same
 * buffer back in order of time.
 */
import { inject, Injectable } from '@angular/core';

import { BUILD_MODE } from '@/core/configuration/build-values';
import { Clock } from '@/core/dates/clock';
import { DateService } from '@/core/dates/date.service';
import { type Moment } from '@/core/dates/time';
import { PlatformService } from '@/platform/platform.service';

import { TestFairyService } from './test-fairy.service';
import { withoutSecrets } from './without-secrets';

interface LogEntry {
  date: Moment;
  category: string;
  message: string;
}

type ConsoleOperation = keyof typeof categories;

const categories = {
  debug: 'Debug',
  log: 'Log',
  info: 'Info',
  warn: 'Warn',
  error: 'Error',
  time: 'Time',
  timeEnd: 'timeEnd',
} as const;

/** Keeps the newest lines of the console for a crash report. */
@Injectable({ providedIn: 'root' })
export class LoggerService {
  readonly MAX_BUFFER_ENTRIES = 1000;

  private readonly buildMode = inject(BUILD_MODE);
  private readonly clock = inject(Clock);
  private readonly dateService = inject(DateService);
  private readonly platformService = inject(PlatformService);
  private readonly testFairyService = inject(TestFairyService);
  /** A ring buffer: once it is full, the newest line replaces the oldest, at `next`. */
  private readonly logBuffer: LogEntry[] = [];
  private next = 0;

  initLogging(): void {
    if (this.platformService.isBrowser()) {
      console.log('LoggerService.initLogging: nothing to do in a browser');
      return;
    }
    console.log('LoggerService.initLogging');
    // Must come before the wrapping: what this call writes to the console itself then stays out of
    // the buffer.
    this.testFairyService.initialize();
    for (const [operation, category] of Object.entries(categories)) {
      this.wrapConsoleMethod(operation as ConsoleOperation, category);
    }
  }

  /** Oldest first. */
  prettyPrintLogs(): string[] {
    // Until the buffer is full, `next` equals its length, so the first slice is empty. After 1001
    // lines `next` is 1: entries 1 to 999 come first, then entry 0, the newest.
    const entries = [...this.logBuffer.slice(this.next), ...this.logBuffer.slice(0, this.next)];
    return entries.map(({ date, category, message }) => {
      return `${this.dateService.formatMoment(date, 'YYYY-MM-DD HH:mm:ss.SSS')}: ${category}: ${message}`;
    });
  }

  private wrapConsoleMethod(operation: ConsoleOperation, category: string): void {
    // Taken before the replacement below; looked up later, it would be the wrapper, which would
    // call itself without end.
    const original = console[operation].bind(console) as (...values: unknown[]) => void;
    const echo = this.buildMode !== 'prod';
    console[operation] = (...values: unknown[]) => {
      if (!values.length) return;
      if (echo) original(...values);
      // Joined before the search, so a secret is found in the text as it will be stored. The echo
      // above shows the values unchanged.
      this.logCategory(category, withoutSecrets(values.map(textOf).join(' ')));
    };
  }

  private logCategory(category: string, message: string): void {
    this.addToLogBuffer(category, message);
    this.testFairyService.log(`${category}: ${message}`);
  }

  private addToLogBuffer(category: string, message: string): void {
    this.logBuffer[this.next] = { date: this.clock.time(), category, message };
    // Goes from 999 back to 0.
    this.next = (this.next + 1) % this.MAX_BUFFER_ENTRIES;
  }
}

/** Objects aren't printed: records and responses would take long, and are confidential. */
function textOf(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (typeof value !== 'object' || value instanceof Error) return String(value);
  return Object.prototype.toString.call(value);
}
