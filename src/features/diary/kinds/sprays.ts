/*
 * Tells the diary how to list sprays, word them on the timeline and open their pages.
 */
import { sprays as screens } from '@/features/sprays/screens';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { firstNames, getPaddockNames } from '@/records/land/paddocks';
import { isCurrentlyWithholding } from '@/records/land/withholding';

import { type DiaryKind } from '../diary-kind';

export const sprays: DiaryKind<AgrichemicalApplicationV2, 'allPaddocks'> = {
  group: 'Land',
  name: 'Agrichemical',
  addPage: 'AddAgrichemicalV2Page',
  listPage: 'AgrichemicalsListPage',
  of: screens,
  reads: ['allPaddocks'],
  timeline: {
    // Paddock names win, and the location stands in when they come out empty. Without paddocks, a
    // location 'Race' gives 'Agrichem, Race'; without either, the title has no trailing comma.
    title: ({ paddocks, location }, { allPaddocks }) => {
      const where = firstNames(getPaddockNames(paddocks, allPaddocks), ', ') || location;
      return where ? `Agrichem, ${where}` : 'Agrichem';
    },
    // Judged at the moment of showing, so the status can change without an edit of the record.
    status: (spray, now) => (isCurrentlyWithholding(spray, now) ? 'Withholding' : 'Cleared'),
  },
  dial: { order: 2, title: 'Agri-chemical' },
};
