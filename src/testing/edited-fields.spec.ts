/*
 * Changes each field of each form on a sample record and collects those whose change adds no entry
 * to the record's noted answers. That collection must end up empty, and a failure shows the fields
 * by list and name.
 */
import { draftOf } from '@/features/treatments/form/treatment-draft';
import { treatments } from '@/features/treatments/treatments';
import { AnimalTreatment } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { noteAnswers } from '@/records/merge/merging';
import { kindOf, type RecordListName } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';

import { formDefinitions } from './form-definitions';
import { startSampleApp } from './season/test-app';

type Fields = Record<string, unknown>;

function isNoted(list: RecordListName, record: AnyRecord, field: string): boolean {
  const value = (record as Fields)[field];
  // An array gets one more entry, so it stays an array; any other value, a missing one included,
  // becomes a text.
  const another = Array.isArray(value) ? [...value, { externalGUID: 'another', active: true }] : 'another';
  const edited = noteAnswers({ ...record, [field]: another } as AnyRecord, record, kindOf(list).mergeRules);
  // Compares counts: with two answers noted before, the edit must bring at least three.
  return edited.entered!.answers.length > (record.entered?.answers.length ?? 0);
}

/** An edit that isn't noted is lost when another phone changes the record. */
it('an edit of any field that a form fills in is noted for merging', async () => {
  const app = await startSampleApp(Date.now);
  // The form for cows saves several records, so it has no definition.
  const cows = { of: treatments, fieldNames: Object.keys(draftOf(new AnimalTreatment(1))) };
  const forms: { of: { listName: RecordListName }; fieldNames: readonly string[] }[] = [
    cows,
    ...(await formDefinitions(app)),
  ];

  const ignored: string[] = [];
  for (const { of, fieldNames } of forms) {
    const records = (await app.get(FarmService).load(of.listName)) as AnyRecord[];
    for (const field of fieldNames) {
      // Prefers a record in which the field is filled, since only an existing array shows that the
      // field holds one.
      const record = records.find((one) => (one as Fields)[field]) ?? records[0];
      if (!isNoted(of.listName, record, field)) ignored.push(`${of.listName}.${field}`);
    }
  }
  expect(ignored).toEqual([]);
  app.end();
});
