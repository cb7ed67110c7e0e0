import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { button, canUse, field, tap, type } from '@/testing/fields';
import { FormPage } from '@/testing/form-page';
import { treated } from '@/testing/treatments';

import { AddTreatmentPage } from './add-treatment.page';

const drug = (name: string) => ({ drug: name, category: 'Hormones', shouldAddToCabinet: false });
const dosePlan = {
  amountPerDose: 5,
  treatmentAmountType: 'ml',
  numberOfDoses: 2,
  treatmentInterval: '48 hr',
};

/** The second step for cow 42, on a farm with an earlier treatment. */
async function openPlan(earlier: Partial<AnimalTreatment> = {}) {
  const form = await FormPage.open(AddTreatmentPage, {}, () =>
    TestBed.inject(FarmService).save(
      'animalTreatments',
      asNew(treated('7', { method: 'Oral', meatWithholdingPeriod: 4, ...earlier })),
    ),
  );
  await form.pick('Disease/Condition', 'Mastitis');
  await type(form.fixture, 'Animal ID', '42');
  await tap(form.fixture, 'Next');
  await form.pick('Treatment', drug('Orbacef'));
  await vi.waitFor(() => button(form.fixture, 'Populate with last treatment'));
  return form;
}

it('asks for the doses that the last treatment with a drug does not tell', async () => {
  const form = await openPlan({ numberOfDoses: undefined });
  await tap(form.fixture, 'Populate with last treatment');
  expect([form.shown('Dose'), canUse(form.fixture, 'Save')]).toEqual(['', false]);
  await form.pick('Dose', dosePlan);
  expect([form.shown('Dose'), canUse(form.fixture, 'Save')]).toEqual([
    '5 ml every 48 Hours for 2 Doses',
    true,
  ]);
});

it('leads to the dose where the last treatment does not tell its amount', async () => {
  const form = await openPlan({ amountPerDose: null });
  await tap(form.fixture, 'Populate with last treatment');
  expect(form.shown('Dose')).toBe('3 Doses every 24 Hours');
  await tap(form.fixture, 'Save');
  expect(document.activeElement).toBe(field(form.fixture, 'Dose')!.closest('label'));
});

it('takes "Other" for another drug each time, and so another description', async () => {
  const form = await openPlan();
  const plan = () => [form.shown('Description'), form.shown('Dose'), form.shown('Meat Withholding (Days)')];
  const fill = async () => {
    await form.pick('Dose', dosePlan);
    await type(form.fixture, 'Meat Withholding (Days)', '0');
  };
  await form.pick('Treatment', drug('Other'));
  await fill();
  for (const text of ['Calcim', 'Calcium', '']) {
    await form.enter('Description', text);
    expect(plan()).toEqual([text, '5 ml every 48 Hours for 2 Doses', '0']);
  }
  await form.enter('Description', 'Penicillin');
  expect(plan()).toEqual(['Penicillin', '', '']);
  await fill();
  await form.pick('Treatment', drug('Other'));
  expect(plan()).toEqual(['', '', '']);

  await form.pick('Method', 'Oral');
  await form.pick('Milk Withholding', { milkingWithholdingPeriod: 0 });
  await tap(form.fixture, 'Farm');
  await fill();
  await form.enter('Description', ' ');
  expect(canUse(form.fixture, 'Save')).toBe(false);
  await form.enter('Description', 'Calcium ');
  await tap(form.fixture, 'Save');
  await vi.waitFor(() => expect(form.went).toHaveLength(1));
  const saved = await TestBed.inject(FarmService).load('animalTreatments');
  expect(saved.map(({ otherDrugDetail }) => otherDrugDetail)).toContain('Calcium');
});
