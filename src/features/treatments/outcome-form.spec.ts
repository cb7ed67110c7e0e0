import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { getAnimalIdToEstimatedRtvMap, proposedOutcomeDate } from '@/records/herd-treatments/return-to-vat';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { dose, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import { isOutcomeComplete, needsAge, nothingEntered, withAnswer } from './outcome';
import { endOf, outcomeForm } from './outcome-form';

const now = nowIs('5 Jun 16:30');
const withheldFrom = (day: string) =>
  treated('7', { externalGUID: day, status: 'Withholding', lastTreatmentDate: halfDay(day) });

it.each([
  ['today, when she would be clear later', [withheldFrom('4 Jun AM')], '5 Jun AM'],
  ['the day from which she was clear', [withheldFrom('30 May AM')], '1 Jun AM'],
  ['that of her last treatment', [withheldFrom('30 May AM'), withheldFrom('1 Jun AM')], '3 Jun AM'],
])('proposes that a cow left the herd on %s', (_, treatments, day) => {
  expect(
    halfDayText(proposedOutcomeDate(treatments[0], getAnimalIdToEstimatedRtvMap(treatments, now), now)),
  ).toBe(day);
});

it('asks for the age of cows that died, or may have', () => {
  const outcomes = ['', 'Dried Off', 'Sold', 'Culled', 'Other'];
  expect(outcomes.map(needsAge)).toEqual([false, false, false, true, true]);
});

it('takes back her age with the outcome that it was asked for', () => {
  const died = withAnswer(withAnswer(nothingEntered, { outcome: 'Culled' }), { age: 'Up to Weaning' });
  expect(died.age).toBe('Up to Weaning');
  const sold = withAnswer(died, { outcome: 'Sold' });
  expect([sold.age, withAnswer(sold, { outcome: 'Culled' }).age]).toEqual([null, '24 Months +']);
});

it.each([
  ['', null, false],
  ['Sold', null, true],
  ['Other', '', false],
  ['Other', 'Stolen', true],
])('is enough to say that she was "%s" (%s): %s', (outcome, detail, isEnough) => {
  expect(isOutcomeComplete({ ...nothingEntered, outcome, detail })).toBe(isEnough);
});

describe('What became of a treated cow', () => {
  const onScreen = withheldFrom('4 Jun AM');
  let app: AnsweredApp;
  const farmService = () => TestBed.inject(FarmService);
  const formOver = async (stored: Partial<AnimalTreatment>, shown = onScreen) => {
    app = await AnsweredApp.open(now);
    await farmService().saveUnlessRefused('animalTreatments', [
      asNew({ ...structuredClone(shown), ...stored }),
    ]);
    const form = app.openForm(outcomeForm, shown);
    form.answer(endOf({ outcome: 'Sold', detail: 'Nearly other', date: halfDay('4 Jun AM'), age: null }));
    return form;
  };

  it('is kept beside the dose that she was given meanwhile, once the server takes it', async () => {
    const form = await formOver({ treatmentDoses: [dose('3 Jun AM')] });
    app.refuse();
    await form.save();
    expect(await farmService().load('animalTreatments')).toMatchObject([{ status: 'Withholding' }]);

    app.server.offline = true;
    await form.save();
    expect(await farmService().load('animalTreatments')).toMatchObject([
      {
        status: 'Sold',
        otherOutcomeDate: halfDay('4 Jun AM'),
        otherOutcomeDetail: null,
        ageOfCowAtDeath: null,
        treatmentDoses: [{ active: true }],
      },
    ]);
    expect([app.news, app.went]).toEqual([['alert'], ['back']]);
  });

  it.each([
    ['begins on that day, if she was to be treated later', '7 Jun AM', '4 Jun AM'],
    ['leaves a start alone that was corrected meanwhile', '5 Jun AM', '5 Jun AM'],
  ])('%s', async (_, planned, start) => {
    const form = await formOver({ treatmentStartDate: halfDay(planned) }, treated('7'));
    await form.save();
    const [{ status, treatmentStartDate }] = await farmService().load('animalTreatments');
    expect([status, halfDayText(treatmentStartDate)]).toEqual(['Sold', start]);
  });

  it('is not recorded when her treatment has ended since', async () => {
    const form = await formOver({ status: 'Completed' });
    await form.save();
    expect(await farmService().load('animalTreatments')).toMatchObject([{ status: 'Completed' }]);
    expect([app.news, app.went]).toEqual([['alert'], []]);
  });
});
