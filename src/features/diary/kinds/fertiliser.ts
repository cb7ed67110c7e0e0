/*
 * Describes fertiliser and effluent, which share one kind of record and are told apart in the
 * title.
 */
import { fertiliserApplications } from '@/features/fertiliser/screens';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { firstNames, getPaddockNames } from '@/records/land/paddocks';
import { isEffluentApplication } from '@/features/land/spread';

import { type DiaryKind } from '../diary-kind';

export const fertiliser: DiaryKind<FertiliserApplication, 'allPaddocks' | 'fertiliserProducts'> = {
  group: 'Land',
  name: 'Fertiliser/Effluent',
  addPage: 'AddFertiliserPage',
  listPage: 'FertilisersListPage',
  of: fertiliserApplications,
  reads: ['allPaddocks', 'fertiliserProducts'],
  timeline: {
    title: (application, { allPaddocks, fertiliserProducts }) => {
      // The farm's products are needed to decide this, hence `fertiliserProducts` in `reads`.
      const what = isEffluentApplication(application, fertiliserProducts) ? 'Effluent' : 'Fertiliser';
      const where = firstNames(getPaddockNames(application.paddocks, allPaddocks), ', ');
      // Without paddock names, the title is just "Effluent", with no comma left over.
      return where ? `${what}, ${where}` : what;
    },
  },
  dial: { order: 3, title: 'Fertiliser/ Effluent' },
};
