/*
 * Tests SaveRunner by itself and then beneath ChangeRunner, with the alert, the spinner and the
 * farm's storage replaced by small fakes. The fakes and the form's callbacks write their names
 * into one shared list, so a test can check the order of events as well as the outcome. The list
 * is emptied before each test, and the map that plays storage before each test of stored records.
 */
import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import type { FeedRecord } from '@/records/feed-object-base';
import type { FeedObjectDefinition } from '@/records/feed-object-definition';
import { FarmService } from '@/server/farm/farm.service';

import { AlertService } from '../dialogs/alert.service';
import { SpinnerService } from '../dialogs/spinner.service';
import type { Page } from '../pages/page';
import { ChangeRunner, type RecordChange } from './change-runner';
import { SaveRunner } from './save-runner';

interface Cow extends FeedRecord {
  externalGUID: string;
  status: string;
  doses: number;
}

const steps: string[] = [];
const stored = new Map<string, Cow>();
const cow = (externalGUID: string, status = 'Treating'): Cow => ({ externalGUID, status, doses: 1 });

beforeEach(() => {
  steps.length = 0;
  const step = (name: string) => async () => void steps.push(name);
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { alert: step('alert') } },
      {
        provide: SpinnerService,
        useValue: { showSpinnerSendingChanges: step('spinner'), dismissSpinner: step('spinner away') },
      },
      {
        provide: FarmService,
        useValue: {
          // Hands out clones, since a change alters the records it is given. A GUID that isn't
          // stored becomes an empty array, which flatMap drops from the result.
          loadAgain: async (_: unknown, records: Cow[]) =>
            records.flatMap(({ externalGUID }) => structuredClone(stored.get(externalGUID) ?? [])),
        },
      },
    ],
  });
});

describe('Saving a form', () => {
  let isOpen: boolean;
  // Reads isOpen at the moment of the call, so a test can still close the form after this object
  // was made.
  const form = { isPageOpen: () => isOpen } as Page;
  const save = (result: Promise<object>) =>
    TestBed.inject(SaveRunner).run(form, {
      save: () => {
        steps.push('save');
        return result;
      },
      saved: () => steps.push('tell'),
      goOn: () => steps.push('go on'),
    });

  beforeEach(() => {
    isOpen = true;
  });

  it('happens once, whoever touches the button twice', async () => {
    // Both runs start before either has finished. The second adds no step at all, not even a
    // spinner.
    await Promise.all([save(Promise.resolve({})), save(Promise.resolve({}))]);
    expect(steps).toEqual(['spinner', 'save', 'spinner away', 'tell', 'go on']);
  });

  it('can be tried again after a failure', async () => {
    await save(Promise.reject(new AppError()));
    // No "spinner away" here: after a failure the runner leaves that to AlertService, which ends
    // the wait itself but is a fake in this test.
    expect(steps).toEqual(['spinner', 'save', 'alert']);
    await save(Promise.resolve({}));
    expect(steps.at(-1)).toBe('go on');
  });

  it('leads nowhere when the form was left meanwhile', async () => {
    // The save itself still counts: the news is told, and just the step that leads on from the
    // form is left out.
    isOpen = false;
    await save(Promise.resolve({}));
    expect(steps.at(-1)).toBe('tell');
  });
});

describe('Changing stored records', () => {
  const saved = vi.fn();
  const told = vi.fn();
  const returnToVat: RecordChange<Cow, number> = {
    definition: {
      getExternalObjectId: (record: FeedRecord) => record.externalGUID,
    } as FeedObjectDefinition,
    ask: async () => 7,
    status: ({ status }) => status,
    change: (record, answer) => Object.assign(record, { status: `Returned ${answer}` }),
    save: async (records) => {
      saved(records);
      // Makes the new status visible to the next loadAgain, on which the test of a double request
      // relies.
      for (const record of records) stored.set(record.externalGUID, record);
      return records;
    },
    tell: told,
  };
  const run = (change: Partial<typeof returnToVat>, ...records: Cow[]) =>
    TestBed.inject(ChangeRunner).run({ ...returnToVat, ...change }, records);

  beforeEach(() => {
    saved.mockReset();
    told.mockReset();
    stored.clear();
  });

  it('keeps what was saved since the screen was drawn, and leaves alone what has moved on', async () => {
    // Cow 1 has the status seen on screen but two more doses, so she is changed and keeps all
    // three. Cow 2 was "Treating" on screen and is "Sold" in storage, so she is left out. The
    // third cow isn't stored, so loading again doesn't return her.
    stored.set('1', { ...cow('1'), doses: 3 });
    stored.set('2', cow('2', 'Sold'));
    const onScreen = [cow('1'), cow('2'), cow('gone')];
    const changed = [{ externalGUID: '1', status: 'Returned 7', doses: 3 }];
    expect(await run({}, ...onScreen)).toEqual(changed);
    expect(saved).toHaveBeenCalledExactlyOnceWith(changed);
    expect(told).toHaveBeenCalledExactlyOnceWith(changed);
    // The change went to the loaded copy, so the record on screen still reads "Treating".
    expect(onScreen[0]).toEqual(cow('1'));
  });

  it('asked for twice, happens once', async () => {
    stored.set('1', cow('1'));
    // Both runs note "Treating" before either saves. When the second has its turn it loads
    // "Returned 7", which no longer matches, so nothing is left to save.
    await Promise.all([run({}, cow('1')), run({}, cow('1'))]);
    expect(saved).toHaveBeenCalledOnce();
  });

  it('does nothing without a yes', async () => {
    stored.set('1', cow('1'));
    expect(await run({ ask: async () => undefined }, cow('1'))).toBeUndefined();
    expect(saved).not.toHaveBeenCalled();
  });

  it('shows what storage holds after a failure', async () => {
    stored.set('1', cow('1'));
    // The change had already been made to a loaded copy when the save failed. The runner therefore
    // loads once more, and the screens hear of the cow as she was.
    expect(await run({ save: () => Promise.reject(new AppError()) }, cow('1'))).toBeUndefined();
    expect(steps).toEqual(['spinner', 'alert']);
    expect(told).toHaveBeenCalledExactlyOnceWith([cow('1')]);
  });
});
