import { type Subject } from '@/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type FertiliserApplication } from '@/records/fertiliser-application';

export const fertiliserApplications: Subject<FertiliserApplication> = {
  kind: 'fertiliserApplications',
  shownOn: (fertiliser) => wayTo('FertiliserDetailPage', { fertiliser }),
};
