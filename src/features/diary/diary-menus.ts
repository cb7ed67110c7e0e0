import type { MenuEntry } from '@/components/menu/menu.component';

import { type DiaryGroup } from './diary-kind';
import { diaryKinds } from './diary-kinds';

/** The kinds of record that a farmer can add, as the record button offers them. */
export const newRecordsMenu: readonly MenuEntry[] = (
  ['Animals', 'Land', 'Structures', 'Herd Treatments'] as const
).map((group) => ({
  text: group,
  entries: kindsOf(group).flatMap(({ name, nameOfNew = name, addPage }) =>
    addPage ? { text: nameOfNew, page: addPage } : [],
  ),
}));

/** The lists of records that the farm has. */
export const recordingsMenu: readonly MenuEntry[] = [
  {
    text: 'Animals',
    entries: [...lists('Animals'), { text: 'Herd Treatments', entries: lists('Herd Treatments') }],
  },
  { text: 'Land', entries: lists('Land') },
  { text: 'Structures', entries: lists('Structures') },
];

function lists(group: DiaryGroup): MenuEntry[] {
  return kindsOf(group).flatMap(({ name, listPage }) => (listPage ? { text: name, page: listPage } : []));
}

function kindsOf(group: DiaryGroup) {
  return diaryKinds.filter((kind) => kind.group === group);
}
