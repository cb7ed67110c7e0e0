import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { found, halfDay, nowIs } from '@/testing/treatments';

import { addTreatment } from './sick-actions';
import { fateOf, unknownFate } from './fate';
import { fateForm, sickForm } from './sick-form';

const now = nowIs('5 Jun 16:30');
const culled = fateOf({
  outcome: 'Culled',
  detail: 'Nearly other',
  date: halfDay('5 Jun AM'),
  age: '24 Months +',
});
let app: AnsweredApp;

beforeEach(async () => {
  app = await AnsweredApp.open(now, ['record:added']);
});

const farmService = () => TestBed.inject(FarmService);
async function onScreen<T extends AnimalTreatment | SickAndDiseasedRecord>(record: T): Promise<T> {
  await farmService().saveUnlessRefused('animalTreatmentsOrSickAndDiseased', [
    asNew(structuredClone(record)),
  ]);
  return record;
}

it('records an animal of the farm, and once only, however often the server refuses her', async () => {
  const form = app.openForm(sickForm);
  const { farm } = form.answers().animalKestrow!;
  form.answer({ animalKestrow: { farm, animal: { animalCode: '12' } }, disease: { name: 'Lameness' } });
  app.refuse();
  form.answer(culled);
  await form.save();
  app.server.offline = true;
  form.answer(unknownFate());
  await form.save();
  const stored = await farmService().load('sickAndDiseased');
  expect(stored).toMatchObject([
    {
      animalKestrow: { farm: { idFarmLogical: 100 }, animal: { animalCode: '12' } },
      disease: { name: 'Lameness' },
      outcome: 'Sick',
    },
  ]);
  expect(stored[0]).not.toHaveProperty('outcomeDate');
  expect(app.news).toEqual(['alert', 'record:added']);
  expect(app.went).toEqual(['SickAndDiseasedDetailPage']);
});

it('leaves her sick when the outcome is taken back after the server has refused it', async () => {
  const form = app.openForm(sickForm, await onScreen(found('12')));
  app.refuse();
  form.answer(culled);
  await form.save();
  app.server.offline = true;
  form.answer(unknownFate(found('12')));
  await form.save();
  const [stored] = await farmService().load('sickAndDiseased');
  expect(stored.outcome).toBe('Sick');
  expect(stored).not.toHaveProperty('ageOfCowAtDeath');
});

it('keeps an outcome to itself that the server refuses, and takes it the next time', async () => {
  const form = app.openForm(fateForm, await onScreen(found('12')));
  form.answer(culled);
  app.refuse();
  await form.save();
  expect(await farmService().load('sickAndDiseased')).toMatchObject([{ outcome: 'Sick' }]);
  expect([app.news, app.went]).toEqual([['alert'], []]);

  app.server.offline = true;
  await form.save();
  expect(await farmService().load('sickAndDiseased')).toMatchObject([
    {
      outcome: 'Culled',
      outcomeDate: halfDay('5 Jun AM'),
      outcomeDetail: null,
      ageOfCowAtDeath: '24 Months +',
    },
  ]);
  expect(app.went).toEqual(['back']);
});

describe('A cow that somebody has begun to treat while a form was open', () => {
  let sick: SickAndDiseasedRecord;
  beforeEach(async () => {
    sick = await onScreen(found('12'));
    await app.run(addTreatment, sick);
    const { treatment } = app.asked[0].params as unknown as { treatment: AnimalTreatment };
    expect(await farmService().load('animalTreatments')).toEqual([]);
    await onScreen(treatment);
  });

  it.each([
    ['her outcome', fateForm],
    ['all about her', sickForm],
  ])('stays among the treatments: %s', async (_, kind) => {
    const form = app.openForm(kind, sick);
    form.answer(culled);
    await form.save();
    expect([app.news, app.went]).toEqual([['alert'], []]);
    expect(await farmService().load('animalTreatments')).toMatchObject([
      { outcome: 'Treatment Added', outcomeDate: now.today, status: 'Treating' },
    ]);
  });

  it('keeps her number, or another one would be withheld in her place', async () => {
    const form = app.openForm(sickForm, sick);
    form.answer({ animalKestrow: { ...sick.animalKestrow, animal: { animalCode: '21' } } });
    await form.save();
    expect([app.news, app.went]).toEqual([['alert'], []]);
    const [{ animalKestrow }] = await farmService().load('animalTreatments');
    expect(animalKestrow.animal.animalCode).toBe('12');
  });

  it('can still be corrected', async () => {
    const form = app.openForm(sickForm, sick);
    form.answer({ ...unknownFate(sick), affectedAreas: ['Left Back'] });
    await form.save();
    expect(await farmService().load('animalTreatments')).toMatchObject([
      { outcome: 'Treatment Added', affectedAreas: ['Left Back'] },
    ]);
  });
});
