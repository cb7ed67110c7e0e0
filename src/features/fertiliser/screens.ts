import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type FertiliserApplication } from '@/records/fertiliser-application';

export const fertiliserApplications: RecordScreens<FertiliserApplication> = {
  listName: 'fertiliserApplications',
  detailPage: (fertiliser) => wayTo('FertiliserDetailPage', { fertiliser }),
};
