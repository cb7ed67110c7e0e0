import { TestBed } from '@angular/core/testing';

import { morningOf } from '@/core/dates/time';
import { asNew } from '@/records/merge/edit';
import { AnimalTreatment, SickAndDiseasedRecord } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { dose, found, halfDay, treated } from '@/testing/treatments';

import { isSick } from '../sick/fate';
import { type AnimalCard, cardOf, emptyCard } from './animal-card';
import { draftOf } from './treatment-draft';
import { TreatmentFormService } from './treatment-form.service';

let server: FakeServer;
let farmService: FarmService;
let form: TreatmentFormService;

beforeEach(async () => {
  server = await emptyDevice();
  await signIn();
  farmService = TestBed.inject(FarmService);
  form = TestBed.inject(TreatmentFormService);
});

const card = (part: Partial<AnimalCard>): AnimalCard => ({ ...emptyCard(), ...part });

it('makes one record for each cow, and the same ones when it is tried again', async () => {
  const cows = [
    card({ animalCode: '407', areasAffected: ['Left Front'] }),
    card({ animalCode: '', birthId: 'ABCD-19-1' }),
  ];
  const draft = draftOf(treated('1', { notes: 'Kicks' }));
  server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
  await expect(form.saveNew(draft, cows, 100)).rejects.toThrow();
  expect(await farmService.load('animalTreatments')).toEqual([]);

  server.offline = true;
  await form.saveNew(draft, cows, 100);
  const stored = await farmService.load('animalTreatments');
  expect(stored.map(({ externalGUID }) => externalGUID)).toEqual(
    cows.map(({ externalGUID }) => externalGUID),
  );
  expect(stored.map(({ animalKestrow, affectedAreas }) => [animalKestrow.animal, affectedAreas])).toEqual([
    [{ animalCode: '407', birthId: null }, ['Left Front']],
    [{ animalCode: null, birthId: 'ABCD-19-1' }, []],
  ]);
  for (const treatment of stored) {
    expect(treatment).toMatchObject({
      status: 'Treating',
      notes: 'Kicks',
      numberOfDoses: 3,
      drug: { name: 'Orbacef' },
      treatmentDefaultsLastUpdatedUser: 7,
      animalKestrow: { farm: { idFarmLogical: 100 } },
    });
  }
});

it('keeps a dose that was given on another phone while the form was open', async () => {
  const opened = treated('407');
  await farmService.save('animalTreatments', asNew(treated('407', { treatmentDoses: [dose('3 Jun AM')] })));
  await form.saveChanges(opened, { ...draftOf(opened), notes: 'Kicks' }, cardOf(opened));
  const [stored] = await farmService.load('animalTreatments');
  expect(stored).toMatchObject({
    notes: 'Kicks',
    treatmentDoses: [{ administeredDate: halfDay('3 Jun AM') }],
  });
});

it('turns a sick animal into a treated one, as her record is now and however old it is', async () => {
  const found = Object.assign(new SickAndDiseasedRecord(100), { observedDate: halfDay('2 Jan AM') });
  const opened = AnimalTreatment.fromSickAndDiseased(found, halfDay('3 Jun AM'));
  await farmService.save('sickAndDiseased', asNew({ ...found, observedDate: halfDay('1 Jan AM') }));
  await form.saveChanges(opened, draftOf(treated('407')), card({ animalCode: '407' }), found);
  expect(await farmService.load('animalTreatments')).toMatchObject([
    {
      externalGUID: found.externalGUID,
      outcome: 'Treatment Added',
      status: 'Treating',
      outcomeDate: morningOf(Date.now()),
      observedDate: halfDay('1 Jan AM'),
      drug: { name: 'Orbacef' },
    },
  ]);
});

describe('A new treatment of a cow that was found sick', () => {
  const lame = (cow: string, day: string, but: Partial<SickAndDiseasedRecord> = {}) =>
    found(cow, { externalGUID: `${cow} on ${day}`, observedDate: halfDay(`${day} AM`), ...but });
  const other = { disease: { name: 'Other' }, otherDiseaseDetail: 'Off feed' };
  const loadSick = async () =>
    (await farmService.load('sickAndDiseased')).filter(isSick).map(({ externalGUID }) => externalGUID);

  beforeEach(async () => {
    for (const finding of [
      lame('42', '2 Jun'),
      lame('42', '3 Jun', { affectedAreas: ['Left Back'] }),
      lame('42', '4 Jun', { disease: { name: 'Mastitis' } }),
      lame('42', '5 Jun', { outcome: 'Recovered' }),
      lame('42', '6 Jun', other),
      lame('43', '4 Jun'),
    ]) {
      await farmService.save('sickAndDiseased', asNew(finding));
    }
  });

  it.each([
    ['her newest finding of the disease', '042', { disease: { name: 'Lameness' } }, '42 on 3 Jun'],
    [
      'a finding of what is described alike',
      '42',
      { ...other, otherDiseaseDetail: 'off feed ' },
      '42 on 6 Jun',
    ],
    ['none of another description', '42', { ...other, otherDiseaseDetail: 'Kicked' }, undefined],
    ['none of another cow', '44', { disease: { name: 'Lameness' } }, undefined],
  ])('goes on with %s, however often it is tried', async (_, animalCode, disease, finding) => {
    const before = await loadSick();
    const cow = card({ externalGUID: 'new', animalCode });
    const draft = { ...draftOf(treated('1')), otherDiseaseDetail: undefined, ...disease };
    server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
    await expect(form.saveNew(draft, [cow], 100)).rejects.toThrow();
    server.offline = true;
    await form.saveNew(draft, [cow], 100);
    const stored = await farmService.load('animalTreatments');
    expect(stored).toMatchObject([{ externalGUID: 'new', status: 'Treating', numberOfDoses: 3, ...disease }]);
    expect(stored[0].outcome).toBe(finding && 'Treatment Added');
    expect(stored[0].affectedAreas).toEqual(finding === '42 on 3 Jun' ? ['Left Back'] : []);
    expect(await loadSick()).toEqual(before.filter((one) => one !== finding));
  });

  it.each([
    ['30 days after it', '3 Jul PM', false],
    ['31 days after it', '4 Jul AM', true],
    ['some days before it, but written down later', '30 May AM', false],
    ['long before it', '1 May AM', true],
  ])('leaves her newest finding as it is unless it is near: begun %s', async (_, start, isLeft) => {
    const treatmentStartDate = halfDay(start);
    const draft = draftOf(treated('1', { disease: { name: 'Lameness' }, treatmentStartDate }));
    await form.saveNew(draft, [card({ externalGUID: 'new', animalCode: '42' })], 100);
    expect((await loadSick()).includes('42 on 3 Jun')).toBe(isLeft);
  });

  const newest = { affectedAreas: ['Left Back'], observedDate: halfDay('3 Jun AM') };
  it.each([
    ['leaves the finding if it was another cow’s', '44', {}, [newest]],
    ['leaves it if it was for another disease', '42', { disease: { name: 'Metritis' } }, [newest]],
    ['keeps it if her number was only written in another way', '042', {}, []],
  ])('%s', async (_, animalCode, corrected, expected) => {
    const draft = draftOf(treated('1', { disease: { name: 'Lameness' } }));
    const [entered] = await form.saveNew(draft, [card({ animalCode: '42' })], 100);
    const load = async () => (await farmService.load('sickAndDiseased')).filter(isSick);
    const others = (await load()).map(({ externalGUID }) => externalGUID);
    const cow = { ...cardOf(entered), animalCode };
    await form.saveChanges(entered, { ...draftOf(entered), ...corrected }, cow);
    const back = (await load()).filter(({ externalGUID }) => !others.includes(externalGUID));
    const hers = { animalKestrow: { animal: { animalCode: '42' } }, disease: { name: 'Lameness' } };
    expect(back).toMatchObject(expected.map((one) => ({ ...hers, ...one })));
    const [{ outcome }] = await farmService.load('animalTreatments');
    expect(outcome).toBe(back.length ? undefined : 'Treatment Added');
  });

  it.each([
    ['number', { animalCode: '44' }, {}],
    ['disease', {}, { disease: { name: 'Metritis' } }],
  ])('also goes on with the finding if it had another %s at first', async (_, cow, wrong) => {
    const draft = draftOf(treated('1', { disease: { name: 'Lameness' } }));
    const [entered] = await form.saveNew({ ...draft, ...wrong }, [card({ animalCode: '42', ...cow })], 100);
    const right = { ...cardOf(entered), animalCode: '42' };
    const [corrected] = await form.saveChanges(entered, draft, right);
    const observedDate = halfDay('3 Jun AM');
    expect(corrected).toMatchObject({ outcome: 'Treatment Added', observedDate });
    const isOpen = async () =>
      (await farmService.load('sickAndDiseased')).filter(
        (one) => isSick(one) && one.observedDate === observedDate,
      ).length;
    expect(await isOpen()).toBe(0);
    await form.saveChanges(corrected, { ...draft, ...wrong }, { ...right, ...cow });
    expect(await isOpen()).toBe(1);
  });
});

it('treats a sick cow besides, whom somebody else has treated while the form was open', async () => {
  const finding = found('407');
  const opened = AnimalTreatment.fromSickAndDiseased(finding, halfDay('3 Jun AM'));
  const antibiotic = { drug: { name: 'Orbacef' }, milkingWithholdingPeriod: 20 };
  await farmService.save(
    'animalTreatments',
    asNew({
      ...opened,
      ...draftOf(treated('407', antibiotic)),
    } as AnimalTreatment),
  );
  const calcium = { drug: { name: 'Calcium' }, milkingWithholdingPeriod: 0 };
  await form.saveChanges(opened, draftOf(treated('407', calcium)), cardOf(opened), finding);
  expect(await farmService.load('animalTreatments')).toMatchObject([
    { externalGUID: opened.externalGUID, ...antibiotic },
    { animalKestrow: opened.animalKestrow, disease: { name: 'Mastitis' }, ...calcium },
  ]);
});

it('gives another drug to the cow whose number was corrected while its form was open', async () => {
  const first = treated('42');
  await farmService.save('animalTreatments', asNew({ ...treated('24'), externalGUID: first.externalGUID }));
  const names = async (cow: AnimalCard) =>
    (await form.saveNew(draftOf(first), [cow], 100, first)).map(({ animalKestrow }) => animalKestrow.animal);
  expect(await names({ ...cardOf(first), areasAffected: ['Left Back'] })).toMatchObject([
    { animalCode: '24' },
  ]);
  expect(await names(card({ animalCode: '7' }))).toMatchObject([{ animalCode: '7' }]);
});

it('changes the treatment itself that came from elsewhere without its start', async () => {
  const opened = treated('407', { treatmentStartDate: undefined });
  await farmService.save('animalTreatments', asNew(structuredClone(opened)));
  await form.saveChanges(opened, { ...draftOf(opened), notes: 'Kicks' }, cardOf(opened));
  expect(await farmService.load('animalTreatments')).toMatchObject([{ notes: 'Kicks' }]);
});

it('says so when the record was removed while the form was open', async () => {
  const opened = treated('407');
  await farmService.save('animalTreatments', asNew({ ...opened, active: false }));
  await expect(form.saveChanges(opened, draftOf(opened), cardOf(opened))).rejects.toMatchObject({
    userVisibleMessage: 'This record has been removed meanwhile.',
  });
});
