import { type DiaryKind } from './diary-kind';
import { animalTreatments } from './kinds/animal-treatments';
import { feeds } from './kinds/feeds';
import { fepActions } from './kinds/fep-actions';
import { fertiliser } from './kinds/fertiliser';
import { hygieneChecks } from './kinds/hygiene-checks';
import { drenches, dryCows, teatSalves, vaccines } from './kinds/mobs';
import { paddocks } from './kinds/paddocks';
import { sickAnimals } from './kinds/sick-animals';
import { sprays } from './kinds/sprays';

/** In the order in which the menus list them. */
export const diaryKinds: readonly DiaryKind[] = [
  animalTreatments,
  sickAnimals,
  hygieneChecks,
  paddocks,
  drenches,
  dryCows,
  teatSalves,
  vaccines,
  sprays,
  feeds,
  fertiliser,
  fepActions,
];
