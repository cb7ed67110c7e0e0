/*
 * Runs a table of stored records through the migration service and checks what each becomes. A row
 * gives the type tag that picks the migration, the record as it was and the fields expected
 * afterwards. One test body serves all rows: it copies the record, migrates the copy and compares.
 */
import { TestBed } from '@angular/core/testing';

import { DataMigrationService } from './data-migration.service';

describe('DataMigrationService', () => {
  // In the first vaccine row `numberOfDoses` is 1 and one active dose is dated 7, so every dose
  // counts as given: the status becomes "Completed" and both dates become 7. With the dose
  // inactive, or with no dose at all, the vaccine stays "Treating".
  const cases: [what: string, tag: string, before: object, after: object][] = [
    [
      'a cleared treatment',
      'QLApiTreatment',
      { status: 'Cleared', milkingWithholdingType: '', active: false },
      { status: 'Withholding', milkingWithholdingType: 'Milkings', active: false },
    ],
    [
      'a treatment from before removal was known',
      'QLApiTreatment',
      { status: 'Treating', milkingWithholdingType: 'Days' },
      { status: 'Treating', milkingWithholdingType: 'Days', active: true },
    ],
    ['a drug taken out of use', 'QLApiDrugCabinetEntry', { status: 'Removed' }, { active: false }],
    [
      'a dry cow treatment',
      'QLApiDryCowTreatment',
      { status: 'Active' },
      { active: true, milkingWithholdingType: 'Days' },
    ],
    [
      'a dry cow treatment of today',
      'QLApiDryCowTreatment',
      { status: 'Treating', active: true },
      { status: 'Treating', active: true },
    ],
    ['a drench without a name', 'QLApiDrenchTreatment', { administeredBy: '' }, { administeredBy: 'Farm' }],
    ['a drench by the vet', 'QLApiDrenchTreatment', { administeredBy: 'Vet' }, { administeredBy: 'Vet' }],
    [
      'a vaccine whose dose was given while another phone changed it',
      'QLApiVaccineTreatment',
      { status: 'Treating', numberOfDoses: 1, treatmentDoses: [{ active: true, administeredDate: 7 }] },
      { status: 'Completed', lastTreatmentDate: 7, returnedToVATDate: 7 },
    ],
    [
      'a vaccine whose dose was taken back',
      'QLApiVaccineTreatment',
      { status: 'Treating', treatmentDoses: [{ active: false, administeredDate: 7 }] },
      { status: 'Treating' },
    ],
    [
      'a vaccine that was never to be given',
      'QLApiVaccineTreatment',
      { status: 'Treating', numberOfDoses: 0, treatmentDoses: [] },
      { status: 'Treating' },
    ],
    ['a kind that never changed', 'QLApiTeatSalveTreatment', { status: 'Cleared' }, { status: 'Cleared' }],
  ];

  it.each(cases)('brings %s up to date', (_what, tag, before, after) => {
    // Migration writes to the record it gets, so the row is copied first; the copy is shallow.
    const record = { ...before };
    // `toBe` compares identity: callers rely on getting back the very object they passed in.
    expect(TestBed.inject(DataMigrationService).migrateObject(record, tag)).toBe(record);
    expect(record).toMatchObject(after);
    // `toMatchObject` ignores fields that `after` doesn't list, so a leftover `status` would pass.
    // A removed drug must lose its status, not just gain `active: false`.
    expect('status' in record).toBe('status' in after);
  });
});
