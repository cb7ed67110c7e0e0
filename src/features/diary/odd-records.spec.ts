import { TestBed } from '@angular/core/testing';

import { timelineOf as courseOf } from '@/components/timeline/timeline';
import { drenchFacts, drenchStanding } from '@/features/drenches/drench-detail';
import { drenchTabs } from '@/features/drenches/drench-tabs';
import { treatmentFacts, treatmentStanding } from '@/features/treatments/treatment-detail';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { DataMigrationService } from '@/records/data-migration.service';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { readTab } from '@/testing/record-tabs';
import { dose, drenched, halfDay, nowIs, treated } from '@/testing/treatments';

import { type DiaryKind } from './diary-kind';
import { animalTreatments } from './kinds/animal-treatments';
import { drenches } from './kinds/drenches';
import { timelineOf } from './timeline';
import { todosOf } from './todos';

const now = nowIs('5 Jun 16:30');
const states = [
  { lastUpdatedDate: now.time, treatmentDoses: [dose('3 Jun AM')] },
  { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') },
  { status: 'Completed', returnedToVATDate: halfDay('5 Jun AM') },
];

/** A record in which one value after the other is missing, null or of another sort. */
function oddOnes(record: object): object[] {
  const text = JSON.stringify(record);
  let values = 0;
  JSON.parse(text, () => values++);
  return [undefined, null, 12, 'text', [null]].flatMap((odd) =>
    Array.from({ length: values - 1 }, (_, place) => {
      let visited = 0;
      return JSON.parse(text, (_, value) => (visited++ === place ? odd : value));
    }),
  );
}

const cowScreens = (cows: AnimalTreatment[]) => [
  treatmentTabs(cows, now).map(readTab),
  cows.map((cow) => treatmentStanding({ records: [cow], farm: cows, now }, false)),
  cows.map((cow) => [treatmentFacts([cow]), courseOf(cow, now)]),
];
const mobScreens = (mobs: DrenchTreatment[]) => [
  drenchTabs(mobs, now).map(readTab),
  mobs.map((mob) => [drenchStanding(mob, now), drenchFacts(mob), courseOf(mob, now)]),
];

it.each<[string, DiaryKind, string, object[], (records: never[]) => unknown]>([
  ['cow', animalTreatments, 'QLApiTreatment', states.map((state) => treated('7', state)), cowScreens],
  ['mob', drenches, 'QLApiDrenchTreatment', states.map((state) => drenched('Heifers', state)), mobScreens],
])('shows all other records when one %s’s is odd', (_, kind, tag, records, screens) => {
  const migration = TestBed.inject(DataMigrationService);
  const failures = records.flatMap(oddOnes).flatMap((odd) => {
    const came = JSON.stringify(odd);
    const read = [migration.migrateObject(JSON.parse(came), tag, 100), ...records];
    try {
      screens(read as never[]);
      todosOf([{ kind, records: read }], now);
      timelineOf([{ kind, records: read }], () => '', now);
      return [];
    } catch (error) {
      return [`${error} ${came}`];
    }
  });
  expect(failures).toEqual([]);
});
