import { type WayToPage } from '@/actions/record-action';
import { wayTo } from '@/navigation/way-to';
import { FeedApplication } from '@/records/feed-application';
import { PaddockInFeedApplication } from '@/records/land/lines';
import { type Paddock } from '@/records/paddock';

/** Begins to record that a mob grazes all of it. */
export const grazePaddock: WayToPage<Paddock> = {
  label: () => 'Graze',
  opens: ([{ externalGUID: paddockExternalGUID, farm }]) => {
    const startsFrom = new FeedApplication(farm.idFarmLogical);
    startsFrom.feedLocation = 'Paddock';
    startsFrom.paddock = new PaddockInFeedApplication({ paddockExternalGUID });
    return wayTo('AddFeedPage', { startsFrom });
  },
};
