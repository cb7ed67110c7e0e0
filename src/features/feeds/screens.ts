/*
 * Tells shared record actions which list holds feed records and which page shows one.
 */
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type FeedApplication } from '@/records/feed-application';

export const feedApplications: RecordScreens<FeedApplication> = {
  listName: 'feedApplications',
  detailPage: (application) => wayTo('FeedDetailPage', { application }),
};
