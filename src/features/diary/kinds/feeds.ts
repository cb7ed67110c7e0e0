/*
 * Describes grazing and feeding, whose titles are made of activity, place and mob.
 */
import { feedApplications } from '@/features/feeds/screens';
import { type FeedApplication } from '@/records/feed-application';
import { getPaddockName } from '@/records/land/paddocks';

import { type DiaryKind } from '../diary-kind';

export const feeds: DiaryKind<FeedApplication, 'allPaddocks'> = {
  group: 'Land',
  name: 'Grazing/Feed',
  addPage: 'AddFeedPage',
  listPage: 'FeedRecordsListPage',
  of: feedApplications,
  reads: ['allPaddocks'],
  timeline: {
    title: ({ feedLocation, groupMobName, paddock, products }, { allPaddocks }) => {
      // A record can name a paddock that is no longer active; its feed location is shown then.
      const isInPaddock = !!paddock?.active;
      // Inactive products don't count: with only such hay, it is still "Grazing".
      const isGrazing = isInPaddock && !products.some(({ active }) => active);
      const where = isInPaddock ? getPaddockName(paddock, allPaddocks) : feedLocation;
      const texts = [isGrazing ? 'Grazing' : 'Feed', where, groupMobName];
      // Leaves out missing parts, as in "Grazing, Herd A".
      return texts.filter((text) => text).join(', ');
    },
  },
  dial: { order: 4, title: 'Grazing/ Feed' },
};
