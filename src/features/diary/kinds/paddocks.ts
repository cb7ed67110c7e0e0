import { type Paddock } from '@/records/paddock';

import { type DiaryKind } from '../diary-kind';

/** Only in the menu of new records: paddocks are listed under My Farm. */
export const paddocks: DiaryKind<Paddock> = {
  group: 'Structures',
  name: 'Paddocks',
  addPage: 'AddPaddockPage',
};
