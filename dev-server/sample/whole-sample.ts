/*
 * Puts the sample together from its subjects. sampleAt makes one calendar for the given time and
 * hands it to each subject, so that all their dates hang on the same moment. What they return is
 * then joined by channel, in two ways: records of the same channel are added up, while for lists,
 * farm data and documents the later subject wins.
 */
import { animalTreatments } from './animal-treatments.ts';
import { type Calendar, calendarAt } from './calendar.ts';
import { clientSettings } from './client-settings.ts';
import { diseaseNames } from './diseases.ts';
import { drenchTreatments } from './drench-treatments.ts';
import { drugCabinets } from './drug-cabinet.ts';
import { drugCategories } from './drugs.ts';
import { dryCowTreatments } from './dry-cow-treatments.ts';
import { farmDocuments } from './farm-documents.ts';
import { farms, longKept } from './farms.ts';
import { feedDockets } from './feed-dockets.ts';
import { feedsAndGrazing } from './feeds.ts';
import { fertiliser } from './fertiliser.ts';
import { fepActions } from './fep-actions.ts';
import { framework } from './framework.ts';
import { hygieneChecks } from './hygiene-checks.ts';
import { longHistory } from './long-history.ts';
import { milkQuality } from './milk-quality.ts';
import { paddocksOfFarms } from './paddocks.ts';
import type { Sample, SubjectSample } from './sample.ts';
import { sickAnimals } from './sick-animals.ts';
import { spraysAndWeeds } from './sprays.ts';
import { tankerArrivals } from './tanker.ts';
import { teatSalveReasons } from './teat-salve-reasons.ts';
import { teatSalveTreatments } from './teat-salve-treatments.ts';
import { users } from './users.ts';
import { vaccineTreatments } from './vaccine-treatments.ts';
import { webPortal } from './web-portal.ts';

/** Each subject brings its own data; a new one adds its file and its line here. */
const subjects: ((calendar: Calendar) => SubjectSample)[] = [
  animalTreatments,
  sickAnimals,
  dryCowTreatments,
  drenchTreatments,
  teatSalveTreatments,
  vaccineTreatments,
  hygieneChecks,
  fepActions,
  diseaseNames,
  drugCategories,
  drugCabinets,
  teatSalveReasons,
  paddocksOfFarms,
  fertiliser,
  feedsAndGrazing,
  feedDockets,
  spraysAndWeeds,
  milkQuality,
  framework,
  tankerArrivals,
  farmDocuments,
  webPortal,
];

/** Farms as they might be at this moment: what is due, is due around now. */
export function sampleAt(time: number): Sample {
  const calendar = calendarAt(time);
  const parts = subjects.map((subject) => subject(calendar));
  // Subjects that lack a part give undefined, which Object.assign skips. The join goes no deeper
  // than the key: if two subjects brought farmData for one channel, the farms of the first would
  // be lost.
  const joined = <T>(pick: (part: SubjectSample) => Record<string, T> | undefined): Record<string, T> =>
    Object.assign({}, ...parts.map(pick));
  const records: Sample['records'] = {};
  for (const part of parts) {
    for (const [channel, more] of Object.entries(part.records ?? {})) {
      // Added to what is there, so that several subjects can fill one channel.
      records[channel] = [...(records[channel] ?? []), ...more];
    }
  }
  // The long histories stay functions until somebody calls them, which keeps the start quick. The
  // users are the shared table itself and not a copy; ServerState copies each one before it
  // changes anything.
  return {
    users,
    farms: farms(calendar),
    records,
    histories: new Map(
      [...longKept].map(([farm, years]) => [farm, () => longHistory(calendar, farm, years)]),
    ),
    lists: joined((part) => part.lists),
    farmData: joined((part) => part.farmData),
    documents: joined((part) => part.documents),
    clientSettings,
  };
}
