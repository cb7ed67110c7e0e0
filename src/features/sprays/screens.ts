import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
} from '@/records/agrichemical-application';

export const sprays: RecordScreens<AgrichemicalApplicationV2> = {
  listName: 'agrichemicalApplicationsV2',
  detailPage: (application) => wayTo('AgrichemicalDetailV2Page', { application }),
};

/** Sprays that were recorded with earlier versions of the app. They can only be marked as grazed, or removed. */
export const earlierSprays: RecordScreens<AgrichemicalApplication> = {
  listName: 'agrichemicalApplications',
  detailPage: (agrichemical) => wayTo('AgrichemicalDetailPage', { agrichemical }),
};
