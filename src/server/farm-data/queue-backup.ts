import { Injectable } from '@angular/core';

import { readPreference, savePreference } from '@/platform/preferences';

const name = 'queuedRecords';

/**
 * Keeps a copy of the queue in the phone's preferences. A phone that is short of space may clear the web view's databases,
 * and records that weren't sent yet exist nowhere else.
 */
@Injectable({ providedIn: 'root' })
export class QueueBackup {
  private text?: Promise<string | null>;

  /** Returns JSON, or `null` if there is no backup. */
  load(): Promise<string | null> {
    return (this.text ??= this.read().catch((error: unknown) => {
      console.warn('The copy of the queue could not be read: ', error);
      return null;
    }));
  }

  async save(text: string): Promise<void> {
    this.text = Promise.resolve(text);
    await this.write(text).catch((error: unknown) =>
      console.warn('The copy of the queue could not be stored: ', error),
    );
  }

  protected read(): Promise<string | null> {
    return readPreference(name);
  }

  /** Writes needn't wait for each other: phones carry them out in order. */
  protected write(text: string): Promise<void> {
    return savePreference(name, text);
  }
}
