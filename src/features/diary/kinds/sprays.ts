import { sprays as subject } from '@/features/sprays/subjects';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { firstNames, getPaddockNames } from '@/records/land/paddocks';
import { isCurrentlyWithholding } from '@/records/land/withholding';

import { type DiaryKind } from '../diary-kind';

interface Sprayed {
  readonly spray: AgrichemicalApplicationV2;
  readonly title: string;
}

export const sprays: DiaryKind<Sprayed> = {
  group: 'Land',
  name: 'Agrichemical',
  addPage: 'AddAgrichemicalV2Page',
  listPage: 'AgrichemicalsListPage',
  load: async (list) => {
    const [sprays, paddocks] = await Promise.all([list('agrichemicalApplicationsV2'), list('allPaddocks')]);
    return sprays.map((spray) => {
      const where = firstNames(getPaddockNames(spray.paddocks, paddocks), ', ') || spray.location;
      return { spray, title: where ? `Agrichem, ${where}` : 'Agrichem' };
    });
  },
  timeline: {
    title: ({ title }) => title,
    status: ({ spray }, now) => (isCurrentlyWithholding(spray, now) ? 'Withholding' : 'Cleared'),
    stamps: ({ spray }) => spray,
    opens: ({ spray }) => subject.shownOn(spray),
  },
  dial: { place: 2, title: 'Agri-chemical' },
};
