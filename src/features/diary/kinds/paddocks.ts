import { type Paddock } from '@/records/paddock';

import { type DiaryKind } from '../diary-kind';

/** The diary only leads to a new one: My Farm has their list, and what is done on them is recorded for itself. */
export const paddocks: DiaryKind<Paddock> = {
  group: 'Structures',
  name: 'Paddocks',
  addPage: 'AddPaddockPage',
};
