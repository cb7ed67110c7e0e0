import { type DiaryKind } from './diary-kind';
import { animalTreatments } from './kinds/animal-treatments';
import { drenches, dryCows, vaccines } from './kinds/mobs';

/** In the order in which the menus list them. */
export const diaryKinds: readonly DiaryKind[] = [animalTreatments, drenches, dryCows, vaccines];
