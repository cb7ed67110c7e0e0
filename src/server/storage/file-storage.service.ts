/*
 * On a phone, the file is read once into memory, reads are answered from there, and each change
 * writes the whole file again. All of this passes through one mutex, so that no change starts from
 * values that another is about to replace. A new file is written beside the old one and then
 * renamed, so a stop in between leaves a complete file to go on with. A failed read gives the
 * default value, but a failed write reaches the caller.
 */
import { inject, Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';
import { appConfig } from '@/core/configuration/app-config';
import { Clock } from '@/core/dates/clock';
import { readOwnFile, renameOwnFile, writeOwnFile } from '@/platform/files';
import { PlatformService } from '@/platform/platform.service';

import { type KeyValueStore } from './key-value-store';

type Values = Record<string, unknown>;

const file = appConfig.defaultFileStoragePath;
const newFile = `${file}.new`;
const browserPrefix = `${appConfig.appShortName}_FakeFileStorage:`;

/** Stores all values in one text file; in a browser, in `localStorage`. */
@Injectable({ providedIn: 'root' })
export class FileStorageService implements KeyValueStore {
  private readonly platformService = inject(PlatformService);
  private readonly clock = inject(Clock);
  private readonly mutex = new Mutex();
  /** The content of the file; `null` before it was read. */
  private dataStore: Values | null = null;

  loadValue<T>(key: string): Promise<T | null>;
  loadValue<T>(key: string, defaultValue: T, reloadFile?: boolean): Promise<T>;
  async loadValue<T>(key: string, defaultValue: T | null = null, reloadFile = false): Promise<T | null> {
    try {
      if (this.platformService.isBrowser()) {
        return (JSON.parse(localStorage.getItem(browserPrefix + key) ?? 'null') as T | null) ?? defaultValue;
      }
      return await this.mutex.run(async () => {
        // This has to happen inside the mutex: otherwise a change that is just being written would
        // set `dataStore` again.
        if (reloadFile) this.dataStore = null;
        const values = await this.retrieveData();
        // The caller gets a copy. If it changed the object in memory, the next save of any key
        // would write that change to the file.
        return structuredClone(values[key] as T | null | undefined) ?? defaultValue;
      });
    } catch (error) {
      console.error('FileStorageService.loadValue() failed, returning default value. Error: ', error);
      return defaultValue;
    }
  }

  async saveValue(key: string, value: unknown): Promise<void> {
    // The text is made before the first wait, so later changes to the caller's object aren't
    // saved.
    const text = JSON.stringify(value ?? null);
    if (this.platformService.isBrowser()) localStorage.setItem(browserPrefix + key, text);
    else await this.updateData((values) => ({ ...values, [key]: JSON.parse(text) }));
  }

  async deleteValue(key: string): Promise<void> {
    // Collects all values but the one under `key` in a new object; the one in memory stays whole
    // until the file is written.
    if (this.platformService.isBrowser()) localStorage.removeItem(browserPrefix + key);
    else await this.updateData(({ [key]: _, ...others }) => others);
  }

  private async retrieveData(): Promise<Values> {
    // If reading or recovering fails, nothing is assigned, and the next call tries again.
    return (this.dataStore ??= (await this.readData()) ?? (await recoverOrStartAfresh()));
  }

  /** Renames a file that can't be parsed instead of deleting it: its content may still be recovered. */
  private async readData(): Promise<Values | undefined> {
    // `null` means that there is no file. A read error becomes a text that isn't JSON, so the file
    // is put aside like one with broken content.
    const text = await readOwnFile(file).catch((error: unknown) => String(error));
    const values = text === null ? undefined : valuesOf(text);
    if (text !== null && !values) {
      const aside = `${file}.unreadable-${this.clock.time()}`;
      console.error(`FileStorageService: ${file} can't be read, it is now ${aside}`);
      await renameOwnFile(file, aside);
    }
    return values;
  }

  /** Writes the file first, so that the values in memory never differ from it. */
  private updateData(change: (values: Values) => Values): Promise<void> {
    return this.mutex.run(async () => {
      const changed = change(await this.retrieveData());
      await writeData(changed);
      this.dataStore = changed;
    });
  }
}

/** If the phone has stopped in the middle of `writeData`, only the new file may exist. */
async function recoverOrStartAfresh(): Promise<Values> {
  // Also runs on the first start and after an unreadable file was put aside. A missing or
  // incomplete new file gives `{}`, which is written at once so that the file exists from then on.
  const values = valuesOf((await readOwnFile(newFile)) ?? '') ?? {};
  await writeData(values);
  return values;
}

async function writeData(values: Values): Promise<void> {
  // The order matters: the old file is replaced only when the new one is complete.
  await writeOwnFile(newFile, JSON.stringify(values));
  await renameOwnFile(newFile, file);
}

function valuesOf(text: string): Values | undefined {
  try {
    const values: unknown = JSON.parse(text);
    // `null`, `7` and `[1]` are valid JSON too, but can't hold values by key, so they count as
    // unreadable.
    return values && typeof values === 'object' && !Array.isArray(values) ? (values as Values) : undefined;
  } catch {
    return undefined;
  }
}
