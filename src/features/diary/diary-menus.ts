/*
 * Builds the menu for adding records and the one for opening their lists, both from `diaryKinds`.
 * Within a group, entries keep the order of that array.
 */
import type { MenuEntry } from '@/components/menu/menu.component';

import { type DiaryGroup } from './diary-kind';
import { diaryKinds } from './diary-kinds';

export const newRecordsMenu: readonly MenuEntry[] = (
  ['Animals', 'Land', 'Structures', 'Herd Treatments'] as const
).map((group) => ({
  text: group,
  entries: rowsOf(group).flatMap(({ name, nameOfNew = name, addPage }) =>
    addPage ? { text: nameOfNew, page: addPage } : [],
  ),
}));

export const recordingsMenu: readonly MenuEntry[] = [
  {
    text: 'Animals',
    entries: [...lists('Animals'), { text: 'Herd Treatments', entries: lists('Herd Treatments') }],
  },
  { text: 'Land', entries: lists('Land') },
  { text: 'Structures', entries: lists('Structures') },
];

/**
 * An empty array vanishes in `flatMap`, so a row without a list page leaves no gap.
 */
function lists(group: DiaryGroup): MenuEntry[] {
  return rowsOf(group).flatMap(({ name, listPage }) => (listPage ? { text: name, page: listPage } : []));
}

/**
 * Must stay a function declaration: the menus above call it while the module loads, which works
 * because it is hoisted.
 */
function rowsOf(group: DiaryGroup) {
  return diaryKinds.filter((row) => row.group === group);
}
