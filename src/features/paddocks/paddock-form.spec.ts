/*
 * Checks the paddock form, from its rules for single fields to saving through the farm service.
 * The later tests run the form in an app whose questions are answered in advance, then look at
 * what was stored, asked and opened. One group is about a new paddock with the name of a removed
 * one, which can either bring the old one back or become another.
 */
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type Paddock } from '@/records/paddock';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { paddock } from '@/testing/land';
import { nowIs } from '@/testing/treatments';

import { inType, isAreaComplete } from './areas';
import { isPaddockComplete, paddockForm } from './paddock-form';

it.each<[string, Partial<Paddock>, boolean]>([
  ['with a name', {}, true],
  ['without a name', { name: ' ' }, false],
  ['without a size', { blockArea: null }, true],
  ['of 100 hectares', { blockArea: 100 }, true],
  ['larger than a paddock can be', { blockArea: 100.01 }, false],
  ['without a coverage', { paddockCovered: null }, false],
  ['that nothing covers', { paddockCovered: 0 }, false],
  ['covered more than wholly', { paddockCovered: 101 }, false],
])('can save a paddock %s: %o', (_, but, canSave) => {
  expect(isPaddockComplete({ ...paddock('North'), ...but })).toBe(canSave);
});

// With the stored paddock as second argument, values that break a rule pass as long as they are
// unchanged. A size of 140 and no coverage don't hinder a new name, but changing them to 141 or 0
// does.
it('lets a paddock be renamed whatever else is stored of it', () => {
  const stored = paddock('North', { blockArea: 140, paddockCovered: null });
  expect(isPaddockComplete({ ...stored, name: 'South' }, stored)).toBe(true);
  expect(isPaddockComplete({ ...stored, blockArea: 141 }, stored)).toBe(false);
  expect(isPaddockComplete({ ...stored, paddockCovered: 0 }, stored)).toBe(false);
});

// North is saved first, so the form edits a stored paddock. Saving then goes back instead of
// opening the list.
it('leads back to the report that asked for its size, as that may lack others, too', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const north = paddock('North');
  await TestBed.inject(FarmService).saveAndSubmit({ paddocks: [asNew(north)] });
  const form = app.openForm(paddockForm, north);
  form.answer({ blockArea: 4 });
  await form.save();
  expect(app.went).toEqual(['back']);
});

describe('A paddock that is called like one that was removed', () => {
  // Stores two removed paddocks called North, then enters "north " with another size. `meanwhile`
  // runs between these steps, so it can affect the form's save but not the preparation.
  const enter = async (answer: 'yes' | 'no', meanwhile?: (app: AnsweredApp) => void) => {
    const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
    const removed = { active: false, blockArea: 4 };
    const stored = [
      paddock('North', { ...removed, externalGUID: 'of old' }),
      paddock('North', { ...removed, externalGUID: 'by mistake' }),
    ];
    const farmService = TestBed.inject(FarmService);
    for (const one of stored) {
      // Moves the clock by a second before each save, so "by mistake" is the later of the two.
      vi.setSystemTime(Date.now() + 1000);
      await farmService.saveAndSubmit({ paddocks: [asNew(one)] });
    }
    app[answer]();
    meanwhile?.(app);
    const form = app.openForm(paddockForm);
    form.answer({ name: 'north ', blockArea: 5 });
    await form.save();
    return { app, form, paddocks: await farmService.load('paddocks') };
  };
  // Only `Date` is faked. Timers stay real, so saves that wait for them still finish.
  beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }));

  it('can be that one again, with its history', async () => {
    const { app, paddocks } = await enter('yes');
    // The later one comes back with its own name and its size of 4; the entered 5 isn't taken
    // over. The match ignores case and the blank at the end. The list has to have exactly one
    // paddock, so "of old" stays away.
    expect(paddocks).toMatchObject([{ externalGUID: 'by mistake', name: 'North', blockArea: 4 }]);
    expect(app.asked).toHaveLength(1);
  });

  // The refused save leaves the form open with an alert. Saving again, now offline, brings the
  // same paddock back without a second question, so the answer has to outlast the failed attempt.
  it('is asked about once, also when the server refuses it at first', async () => {
    const { app, form } = await enter('yes', (app) => app.refuse());
    expect([app.news, app.went]).toEqual([['alert'], []]);
    app.server.offline = true;
    await form.save();
    expect(await TestBed.inject(FarmService).load('paddocks')).toMatchObject([
      { externalGUID: 'by mistake' },
    ]);
    expect(app.asked).toHaveLength(1);
  });

  // After "no" the entered values are kept, with the name trimmed but in its own lower case.
  it('can be another one', async () => {
    const { paddocks } = await enter('no');
    expect(paddocks).toMatchObject([{ name: 'north', blockArea: 5 }]);
  });
});

// "999999" is the most that fits the six digits of square metres. Without a type there must at
// least be an amount, so `null` for both fails.
it.each([
  ['Fractions', '1', true],
  ['Fractions', null, false],
  ['Percentage', '100', true],
  ['Percentage', '101', false],
  ['Percentage', '0', false],
  ['Square Metres', '999999', true],
  ['Square Metres', '', false],
  [null, null, false],
])('takes as the area that was grazed %s %s: %s', (areaType, areaGrazed, isComplete) => {
  expect(isAreaComplete({ areaType, areaGrazed })).toBe(isComplete);
});

it('begins another type of area afresh', () => {
  const half = { areaType: 'Percentage', areaGrazed: '50' };
  expect(inType(half, 'Percentage')).toEqual(half);
  expect(inType(half, 'Fractions')).toEqual({ areaType: 'Fractions', areaGrazed: '1' });
  expect(isAreaComplete(inType(half, 'Square Metres'))).toBe(false);
});
