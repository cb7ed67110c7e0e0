import { phoneReady } from '@/platform/phone-ready';

import { exceptions } from './edit-checks';
import { type HistoryEvent, play } from './history';
import { RecordLog, Violation } from './record-log';

/** Selects the drench, one of its fields, and for how long its page stays open. */
const picks = {
  notes: 0,
  method: 180,
  lastDay: 60,
  withholding: 120,
  'withholding, 20 s': 72,
  'withholding, 200 s': 168,
  'dose, 200 s': 18,
  'said too little': 8,
  'answer lost': 3,
  treatment: 25,
  'finding, 20 s': 12,
  month: 15,
  spray: 5,
  'plan action': 946,
};
const on =
  (phone: number) =>
  (what: HistoryEvent['what'], pick: keyof typeof picks = 'notes', wait?: number): HistoryEvent => ({
    what,
    phone,
    pick: picks[pick],
    steps: [],
    wait,
  });
const [red, blue] = [on(0), on(1)];
const hour = 3600;

type Exception =
  keyof typeof exceptions | 'isCleared' | 'isForgotten' | 'isNeverSent' | 'isOneOfTwo' | 'isLostWithPhone';

/** Histories that break as soon as an exception isn't made. */
const examples: Record<Exception, Record<string, HistoryEvent[]>> = {
  cameWithDose: {
    'a dose brings back the longer withholding that its page shows': [
      red('edit', 'withholding', 60),
      red('enter', 'dose, 200 s', 5),
      red('edit', 'withholding', hour),
    ],
    'a period is shortened on a page that doesn’t show a new dose yet': [
      red('find a poor line', 'notes', 5),
      blue('enter', 'notes', 60),
      red('edit', 'withholding', 5),
      red('edit', 'withholding, 20 s', hour),
    ],
  },
  wasShortenedHere: {
    'a period that gave way to a longer one doesn’t come back when that is shortened on the same phone': [
      red('edit', 'withholding, 20 s', 5),
      red('edit', 'withholding, 200 s', hour),
      red('edit', 'withholding', hour),
    ],
  },
  seemedKnown: {
    'two edits cross, and one phone saves once more before the other one looks': [
      red('edit', 'notes'),
      blue('edit', 'withholding', 60),
      red('edit', 'method', hour),
    ],
    'an old copy of another app replaces an answer, and somebody saves that version': [
      red('look elsewhere'),
      red('edit', 'notes', 60),
      red('correct elsewhere', 'method', 60),
      blue('edit', 'withholding', hour),
    ],
    'an old copy replaces an answer at once where the server keeps only seconds': [
      red('look elsewhere'),
      red('edit', 'notes', 60),
      red('keep only seconds'),
      red('correct elsewhere', 'method', hour),
    ],
  },
  wasHidden: {
    'a period that was hidden by a longer one comes back when that is shortened': [
      red('edit', 'withholding', 60),
      red('correct elsewhere', 'withholding', 60),
      blue('refresh', 'notes', 5),
      red('refresh', 'notes', 60),
      blue('edit', 'withholding', 60),
      red('refresh', 'notes', 5),
      red('edit', 'withholding', hour),
    ],
  },
  gaveWayToHidden: {
    'a shorter period gives way to a hidden one, and isn’t remembered when that is shortened': [
      blue('edit', 'withholding', 60),
      red('edit', 'withholding', 60),
      blue('edit', 'withholding', 60),
      red('refresh', 'notes', 60),
      red('edit', 'withholding', hour),
    ],
  },
  cameFromOldCopy: {
    'an old copy brings back what was changed more than once since': [
      red('edit', 'notes', 60),
      red('look elsewhere'),
      red('edit', 'notes', 60),
      red('edit', 'notes', 60),
      red('correct elsewhere', 'method', hour),
    ],
    'an answer that waits for a connection gives way to an old copy': [
      red('look elsewhere'),
      blue('edit', 'notes', 60),
      red('refresh', 'notes', 5),
      red('lose connection'),
      red('edit', 'notes', 60),
      red('correct elsewhere', 'method', 60),
      red('find connection'),
      red('refresh', 'notes', hour),
    ],
  },
  seemedUnaware: {
    'a phone sends a longer period again, because it hasn’t heard that it arrived': [
      red('meet a mishap', 'said too little'),
      red('meet a mishap', 'answer lost'),
      red('edit', 'withholding', 60),
      blue('refresh', 'notes', 5),
      blue('edit', 'withholding', hour),
    ],
    'a phone has sent a longer period with another answer, and hasn’t heard that they arrived': [
      red('lose connection'),
      red('edit', 'withholding', 900),
      red('find connection'),
      red('meet a mishap', 'said too little'),
      red('meet a mishap', 'answer lost'),
      red('edit', 'notes', 60),
      blue('refresh', 'notes', 5),
      blue('edit', 'withholding', hour),
    ],
    'a period is shortened a few seconds after somebody has made it longer': [
      red('edit', 'withholding', 5),
      blue('refresh', 'notes', 5),
      blue('edit', 'withholding', hour),
    ],
    'another app saves a shortened period before the phone with the longer one has heard of it': [
      red('edit', 'withholding', 60),
      blue('refresh', 'notes', 5),
      blue('edit', 'withholding', 60),
      red('correct elsewhere', 'notes', hour),
    ],
  },
  isNeverSent: {
    'a treatment is removed before the server has heard of it': [
      red('lose connection'),
      red('create', 'treatment', 5),
      red('create', 'treatment', 5),
      red('remove', 'treatment', hour),
    ],
  },
  isOneOfTwo: {
    'a sick animal is treated with two drugs': [
      red('treat', 'finding, 20 s', 5),
      red('treat', 'notes', hour),
    ],
  },
  isCleared: {
    'a phone that has cleared its database is full, and first stores the news of what it was sending': [
      red('treat', 'treatment', 60),
      blue('treat the whole herd', 'treatment', 60),
      red('refresh', 'treatment', 60),
      { ...red('edit several', 'treatment'), steps: [-1, -1, -1, -1] },
      red('fill the phone', 'treatment', 60),
      red('clear the database', 'treatment', 1),
    ],
  },
  isForgotten: {
    'two answers cross, and the phone with the first one clears its database before it looks': [
      { ...blue('edit', 'plan action'), steps: [-1] },
      red('enter', 'plan action', hour),
      blue('clear the database', 'notes', 10),
    ],
  },
  isLostWithPhone: {
    'a phone is lost before it has sent an answer': [
      red('lose connection'),
      red('edit', 'notes', 60),
      red('lose the phone'),
    ],
    'an old copy replaces a dose that only a lost phone had': [
      red('look elsewhere'),
      red('enter', 'notes', 20),
      red('lose the phone'),
      blue('correct elsewhere', 'method', hour),
    ],
  },
};

beforeAll(phoneReady);
afterEach(() => vi.restoreAllMocks());

function makeNo(exception: string) {
  const owner = exception in exceptions ? exceptions : RecordLog.prototype;
  vi.spyOn(owner as object as Record<string, () => boolean>, exception).mockReturnValue(false);
}

describe.each(Object.entries(examples))('%s', (exception, histories) => {
  it.each(Object.entries(histories))('%s', async (_what, history) => {
    expect(await play(history, undefined, 3)).toBeUndefined();
    makeNo(exception);
    expect(await play(history, undefined, 3)).toBeInstanceOf(Violation);
  });
});

it('isNotBackedUp: the app is killed at some step of a save, and the phone clears its database', async () => {
  const faults: unknown[] = [];
  for (const isMade of [true, false]) {
    for (let count = 0; count < 40; count++) {
      const saving = { ...red('edit'), steps: Array<number>(count).fill(-1) };
      const fault = await play([saving, red('clear the database')]);
      if (isMade) expect(fault).toBeUndefined();
      else faults.push(fault);
    }
    makeNo('isNotBackedUp');
  }
  expect(faults).toContainEqual(expect.any(Violation));
});

/** It also depends on which phone's connection is faster, and that on `pick`. */
async function playOnAllLines(history: HistoryEvent[]) {
  for (let pick = 0; pick < 20; pick++)
    expect(await play([...history, { ...red('refresh', 'notes', hour), pick }])).toBeUndefined();
}

it('a paddock that two people have added stays on the spray, though their phones count it once at the same time', () =>
  playOnAllLines([
    red('create', 'spray', 20),
    blue('refresh', 'spray', 20),
    red('look elsewhere', 'spray', 20),
    blue('enter', 'spray', 60),
    blue('lose connection', 'spray'),
    red('refresh', 'spray', 20),
    blue('enter', 'spray', 5),
    red('lose connection', 'spray'),
    red('correct elsewhere', 'spray', 20),
    red('edit', 'spray', hour),
  ]));

it('a newer reading holds against an older one that a phone puts back on another app’s old copy', () =>
  playOnAllLines([
    red('create', 'month', 20),
    blue('refresh', 'month', 5),
    red('look elsewhere', 'month'),
    blue('enter', 'month', 20),
    red('enter', 'month', 60),
    red('correct elsewhere', 'month', 60),
    blue('refresh', 'month', hour),
  ]));
