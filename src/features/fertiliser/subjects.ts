import { type Subject } from '@/navigation/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type FertiliserApplication } from '@/records/fertiliser-application';

export const fertiliserApplications: Subject<FertiliserApplication> = {
  kind: 'FEED_OBJECT_FERTILISER_APPLICATION',
  shownOn: (fertiliser) => wayTo('FertiliserDetailPage', { fertiliser }),
};
