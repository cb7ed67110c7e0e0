import { type DiaryKind } from './diary-kind';
import { animalTreatments } from './kinds/animal-treatments';

/** In the order in which the menus list them. */
export const diaryKinds: readonly DiaryKind[] = [animalTreatments];
