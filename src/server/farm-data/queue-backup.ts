import { Injectable } from '@angular/core';

import { readPreference, savePreference } from '@/platform/preferences';

const name = 'queuedRecords';

/**
 * The queue once more, in the phone's own store. A phone that runs short of space may clear the web view's
 * databases, and what was not sent yet exists nowhere else.
 */
@Injectable({ providedIn: 'root' })
export class QueueBackup {
  private text?: Promise<string | null>;

  /** JSON, or null when there is none. */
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

  /** A phone keeps texts in the order in which it gets them. */
  protected write(text: string): Promise<void> {
    return savePreference(name, text);
  }
}
