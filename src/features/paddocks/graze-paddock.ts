/*
 * Gives a paddock the action "Graze", which starts a feed record for it. The record is only handed
 * to the form as a starting point; nothing is saved here.
 */
import { type WayToPage } from '@/actions/record-action';
import { wayTo } from '@/navigation/way-to';
import { FeedApplication } from '@/records/feed-application';
import { PaddockInFeedApplication } from '@/records/land/lines';
import { type Paddock } from '@/records/paddock';

/** Opens the form for a new feed record with the whole paddock. */
export const grazePaddock: WayToPage<Paddock> = {
  label: () => 'Graze',
  // Takes the first of the records it is given.
  opens: ([{ externalGUID: paddockExternalGUID, farm }]) => {
    const startsFrom = new FeedApplication(farm.idFarmLogical);
    startsFrom.feedLocation = 'Paddock';
    startsFrom.paddock = new PaddockInFeedApplication({ paddockExternalGUID });
    return wayTo('AddFeedPage', { startsFrom });
  },
};
