/*
 * Tests what the mob forms keep and what they ask again when a drug, its description or a vaccine
 * is changed. Each test opens a page, gets past the group step where needed, and picks drugs
 * through the helper's `pick`. The last test covers the cow numbers in the group step instead.
 */
import { FormPage } from '@/testing/form-page';
import { canUse, tap, type } from '@/testing/fields';

import { driedOff, drenched, vaccinated } from '@/testing/treatments';

import { AddDrenchPage } from './add-drench.page';
import { AddDryCowTreatmentPage } from './add-dry-cow-treatment.page';
import { AddVaccinePage } from './add-vaccine.page';

const drug = (name: string) => ({ drug: name, category: 'Drenches', shouldAddToCabinet: false });

/**
 * Both lists have three fields, which the expectations below rely on.
 */
const drench = ['Amount per Cow (ml)', 'Number of Doses per Cow', 'Meat Withholding (Days)'];
const dryCows = [
  'Milk Withholding Period (Days)',
  'Withholding - Once Calved (Milkings)',
  'Meat Withholding (Days)',
];

// In the third case the sealant joins an antibiotic instead of replacing it, and the plan must be
// asked anew all the same.
it.each([
  ['drench', AddDrenchPage, 'Drench', 'Drench', drench],
  ['antibiotic', AddDryCowTreatmentPage, 'Antibiotic DCT', 'Antibiotic DCT', dryCows],
  ['teat sealant besides', AddDryCowTreatmentPage, 'Antibiotic DCT', 'Internal Teat Sealant', dryCows],
])(
  'asks anew how much of another %s is given, and how long milk is withheld',
  async (_, page, one, other, fields) => {
    const form = await FormPage.open(page);
    await type(form.fixture, 'Group/Mob Name', 'Heifers');
    await tap(form.fixture, 'Next');
    await form.pick(one, drug('Zincbolt'));
    // Zero is a real answer, so it must survive when the same drug is picked again.
    for (const field of fields) await type(form.fixture, field, '0');
    await form.pick(one, drug('Zincbolt'));
    expect(fields.map((field) => form.shown(field))).toEqual(['0', '0', '0']);
    await form.pick(other, drug('Levamax'));
    expect(fields.map((field) => form.shown(field))).toEqual(['', '', '']);
  },
);

it.each([
  ['drench', AddDrenchPage, 'Drench', drench],
  ['antibiotic', AddDryCowTreatmentPage, 'Antibiotic DCT', dryCows],
  ['teat sealant', AddDryCowTreatmentPage, 'Internal Teat Sealant', dryCows],
])('takes "Other" for another %s each time, and so another description', async (_, page, label, fields) => {
  const form = await FormPage.open(page);
  await type(form.fixture, 'Group/Mob Name', 'Heifers');
  await tap(form.fixture, 'Next');
  const fill = async () => {
    for (const name of fields) await type(form.fixture, name, '0');
  };
  const shown = () => ['Description', ...fields].map((name) => form.shown(name));
  await form.pick(label, drug('Other'));
  await fill();
  // Correcting "Calcim" to "Calcium" is still the same drug, so the zeros stay.
  for (const text of ['Calcim', 'Calcium', '']) {
    await form.enter('Description', text);
    expect(shown()).toEqual([text, '0', '0', '0']);
  }
  // "Penicillin" is another description altogether, and the three answers are dropped.
  await form.enter('Description', 'Penicillin');
  expect(shown()).toEqual(['Penicillin', '', '', '']);
  await fill();
  // "Other" may mean a different drug each time, so picking it again clears even the description,
  // unlike picking a named drug twice.
  await form.pick(label, drug('Other'));
  expect(shown()).toEqual(['', '', '', '']);
});

it('asks anew for the method that was chosen for another vaccine, and goes on proposing the usual one', async () => {
  const form = await FormPage.open(AddVaccinePage);
  await type(form.fixture, 'Group/Mob Name', 'Heifers');
  await tap(form.fixture, 'Next');
  const shown = () => document.querySelector('[aria-label^=Method] .on')?.textContent.trim();
  for (const name of ['Leptoward 3', 'Rotacalf Pre']) await form.pick('Vaccine', drug(name));
  // Still proposed after a second vaccine, as nobody has chosen a method by hand yet.
  expect(shown()).toBe('Intra-Muscular');
  await tap(form.fixture, 'Oral');
  expect(shown()).toBe('Oral');
  await form.pick('Vaccine', drug('Leptoward 3'));
  // Oral was chosen for Rotacalf Pre, so it must not carry over to the next vaccine, nor does the
  // usual method replace it.
  expect(shown()).toBeUndefined();
});

/**
 * The same number as text and as a number. This pair alone does not block Next, only a newly
 * entered duplicate does.
 */
const listed = { animals: [{ animalCode: '42' }, { animalCode: 42 }] };

it.each([
  ['drench', AddDrenchPage, drenched('Heifers', listed)],
  ['dry cow treatment', AddDryCowTreatmentPage, driedOff('Heifers', listed)],
  ['vaccine', AddVaccinePage, vaccinated('Heifers', listed)],
])('waits with a %s while a cow is entered whose number is listed already', async (_, page, treatment) => {
  const { fixture } = await FormPage.open(page, { treatment });
  const canGoOn = () => canUse(fixture, 'Next');
  expect(canGoOn()).toBe(true);
  await tap(fixture, 'Cow +');
  const field = document.querySelector<HTMLInputElement>('[aria-label=Cow]')!;
  // "042" counts as 42 and is refused despite its leading zero, while "24" is free.
  for (const [number, canGo] of [
    ['042', false],
    ['24', true],
  ] as const) {
    field.value = number;
    // Setting `value` from a script fires no event, so the input event is sent by hand.
    field.dispatchEvent(new Event('input', { bubbles: true }));
    field.blur();
    await fixture.whenStable();
    expect(canGoOn(), number).toBe(canGo);
  }
});
