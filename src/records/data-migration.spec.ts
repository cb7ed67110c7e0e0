/*
 * Checks `migrateObject` against a table of incomplete and outdated records. A row names a record
 * list, which `kindOf` turns into the kind whose fallbacks and migration apply, so the same status
 * can have different results. The rows cover both steps: filling in what is missing, such as lost
 * vats, and converting old values, such as a drug's status that turns into `active`.
 */
import { halfDay } from '@/testing/treatments';

import { migrateObject } from './data-migration';
import { kindOf, type RecordListName } from './record-lists';

/**
 * Serves both as the date of the given dose and as the two dates expected from it, which shows
 * that these come from the dose and not from the time of migration.
 */
const morning = halfDay('3 Jun AM');
/**
 * `blank` is what an empty milking is expected to become. In the row with gaps, vats 3, null and 1
 * end as vats 1 and 2: they are sorted, the null is dropped, and the former vat 3 is renumbered to
 * 2 with its measured milking kept.
 */
const [measured, blank] = [{ status: 'COMPLETE', lastCupsOffTemp: '9' }, { status: 'INCOMPLETE' }];

describe('A record of an earlier version', () => {
  // For a dry cow treatment without `active`, the status decides. "Withholding" is a stage of
  // today, so it stays and `active` becomes true. "Active" and "Removed" are not stages, so they
  // become `active` true and false, and the status goes. Once `active` is a boolean, an unknown
  // status becomes "Withholding" instead. "Paused" on an animal's treatment does too, and its null
  // `active` counts as missing.
  const cases: [what: string, list: RecordListName, before: object, after: object][] = [
    [
      'a cleared treatment',
      'animalTreatments',
      { status: 'Cleared', milkingWithholdingType: '', active: false },
      { status: 'Withholding', milkingWithholdingType: 'Milkings', active: false },
    ],
    [
      'a treatment from before removal was known',
      'animalTreatments',
      { status: 'Treating', milkingWithholdingType: 'Days' },
      { status: 'Treating', milkingWithholdingType: 'Days', active: true },
    ],
    [
      'a treatment whose stage nobody can tell',
      'animalTreatments',
      { status: 'Paused', milkingWithholdingType: 'Days', active: null },
      { status: 'Withholding', active: true },
    ],
    [
      'a drench that says neither its stage nor whether it was removed',
      'drenchTreatments',
      {},
      { status: 'Withholding', active: true },
    ],
    [
      'a dry cow treatment whose stage nobody can tell',
      'dryCowTreatments',
      { status: null, active: true },
      { status: 'Withholding', active: true },
    ],
    [
      'a dry cow treatment of today that doesn’t, either',
      'dryCowTreatments',
      { status: 'Withholding' },
      { status: 'Withholding', active: true },
    ],
    [
      'an old dry cow treatment that was removed',
      'dryCowTreatments',
      { status: 'Removed' },
      { active: false },
    ],
    ['a drug taken out of use', 'drugCabinetEntries', { status: 'Removed' }, { active: false }],
    [
      'a dry cow treatment',
      'dryCowTreatments',
      { status: 'Active' },
      { active: true, milkingWithholdingType: 'Days' },
    ],
    [
      'a dry cow treatment of today',
      'dryCowTreatments',
      { status: 'Treating', active: true },
      { status: 'Treating', active: true },
    ],
    [
      'a drench without a name',
      'drenchTreatments',
      { status: 'Treating', administeredBy: '' },
      { status: 'Treating', administeredBy: 'Farm' },
    ],
    [
      'a drench by the vet',
      'drenchTreatments',
      { status: 'Completed', administeredBy: 'Vet' },
      { status: 'Completed', administeredBy: 'Vet' },
    ],
    [
      'a vaccine whose dose was given while another phone changed it',
      'vaccineTreatments',
      { status: 'Treating', numberOfDoses: 1, treatmentDoses: [{ active: true, administeredDate: morning }] },
      { status: 'Completed', lastTreatmentDate: morning, returnedToVATDate: morning },
    ],
    [
      'a vaccine whose dose was taken back',
      'vaccineTreatments',
      { status: 'Treating', treatmentDoses: [{ active: false, administeredDate: morning }] },
      { status: 'Treating' },
    ],
    [
      'a vaccine that was never to be given',
      'vaccineTreatments',
      { status: 'Treating', numberOfDoses: 0, treatmentDoses: [] },
      { status: 'Treating' },
    ],
    [
      'vats that came in another order, and with gaps',
      'mhcFarmData',
      {
        content: {
          checks: [{ vats: [{ vatNumber: 3, milking1: null, milking2: measured }, null, { vatNumber: 1 }] }],
        },
      },
      {
        content: {
          checks: [{ vats: [{ vatNumber: 1 }, { vatNumber: 2, milking1: blank, milking2: measured }] }],
        },
      },
    ],
    [
      'a cooling check whose vats got lost',
      'mhcFarmData',
      { content: { checks: [{ vats: [] }] } },
      { content: { checks: [{ vats: [{ vatNumber: 1, milking1: blank }] }] } },
    ],
    ['a kind that never changed', 'teatSalveTreatments', { status: 'Cleared' }, { status: 'Cleared' }],
  ];

  it.each(cases)('brings %s up to date', (_what, list, before, after) => {
    // Only the top level is copied; nested values such as `content` and `treatmentDoses` still
    // belong to the row.
    const record = { ...before };
    expect(migrateObject(record, kindOf(list))).toBe(record);
    expect(record).toMatchObject(after);
    // Works in both directions: an old dry cow treatment with "Removed" must lose its status,
    // while a drench that starts as `{}` must gain one.
    expect('status' in record).toBe('status' in after);
  });
});
