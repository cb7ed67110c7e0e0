import { fertiliserApplications } from '@/features/fertiliser/subjects';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { firstNames, getPaddockNames } from '@/records/land/paddocks';
import { isEffluentApplication } from '@/records/land/spread';

import { type DiaryKind } from '../diary-kind';

interface TitledApplication {
  readonly application: FertiliserApplication;
  readonly title: string;
}

export const fertiliser: DiaryKind<TitledApplication> = {
  group: 'Land',
  name: 'Fertiliser/Effluent',
  addPage: 'AddFertiliserPage',
  listPage: 'FertilisersListPage',
  load: async (list) => {
    const [applications, paddocks, products] = await Promise.all([
      list('fertiliserApplications'),
      list('allPaddocks'),
      list('fertiliserProducts'),
    ]);
    return applications.map((application) => {
      const what = isEffluentApplication(application, products) ? 'Effluent' : 'Fertiliser';
      const where = firstNames(getPaddockNames(application.paddocks, paddocks), ', ');
      return { application, title: where ? `${what}, ${where}` : what };
    });
  },
  timeline: {
    title: ({ title }) => title,
    stamps: ({ application }) => application,
    opens: ({ application }) => fertiliserApplications.shownOn(application),
  },
  dial: { place: 3, title: 'Fertiliser/ Effluent' },
};
