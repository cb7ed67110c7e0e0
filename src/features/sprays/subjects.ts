import { type Subject } from '@/actions/subject';
import { wayTo } from '@/navigation/way-to';
import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
} from '@/records/agrichemical-application';

export const sprays: Subject<AgrichemicalApplicationV2> = {
  kind: 'agrichemicalApplicationsV2',
  shownOn: (application) => wayTo('AgrichemicalDetailV2Page', { application }),
};

/** Sprays that earlier versions of the app have recorded. They can be marked as grazed, or removed. */
export const earlierSprays: Subject<AgrichemicalApplication> = {
  kind: 'agrichemicalApplications',
  shownOn: (agrichemical) => wayTo('AgrichemicalDetailPage', { agrichemical }),
};
