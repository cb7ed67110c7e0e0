import { feedApplications } from '@/features/feeds/subjects';
import { type FeedApplication } from '@/records/feed-application';
import { getPaddockName } from '@/records/land/paddocks';

import { type DiaryKind } from '../diary-kind';

interface Fed {
  readonly application: FeedApplication;
  readonly paddock?: string;
}

export const feeds: DiaryKind<Fed> = {
  group: 'Land',
  name: 'Grazing/Feed',
  addPage: 'AddFeedPage',
  listPage: 'FeedRecordsListPage',
  load: async (list) => {
    const [applications, paddocks] = await Promise.all([list('feedApplications'), list('allPaddocks')]);
    return applications.map((application) => {
      const { paddock } = application;
      return { application, paddock: paddock?.active ? getPaddockName(paddock, paddocks) : undefined };
    });
  },
  timeline: {
    title: ({ application: { feedLocation, groupMobName, products }, paddock }) => {
      const isGrazing = paddock !== undefined && !products.some(({ active }) => active);
      const texts = [isGrazing ? 'Grazing' : 'Feed', paddock ?? feedLocation, groupMobName];
      return texts.filter((text) => text).join(', ');
    },
    stamps: ({ application }) => application,
    opens: ({ application }) => feedApplications.shownOn(application),
  },
  dial: { place: 4, title: 'Grazing/ Feed' },
};
