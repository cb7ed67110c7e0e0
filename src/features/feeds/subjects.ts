/*
 * Names the kind of record that feed entries belong to and the page showing one.
 */
import { type Subject } from '@/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type FeedApplication } from '@/records/feed-application';

export const feedApplications: Subject<FeedApplication> = {
  kind: 'feedApplications',
  shownOn: (application) => wayTo('FeedDetailPage', { application }),
};
