import { type Day, type Moment } from '@/core/dates/time';

import { type AnyRecord } from './feed-object-base';
import { recordKind } from './record-kind';
import { day, texts } from './normalise';

/** What a farm's environment plan asks for or recommends. The server makes these records. */
export interface FepAction extends AnyRecord {
  actionName: string;
  description?: string | null;
  /** "Open", "Not Started", "In Progress", "Completed" or "Cancelled" */
  sourceStatus: string;
  targetCompletionDate?: Moment | null;
  completionDate?: Day | null;
  completedBy?: string | null;
  /** The good farming practice that the action serves; recommendations have none. */
  goodFarmingPracticeDescription?: string | null;
  /** "Low", "Medium", "High", "Critical" or "None" */
  riskRating?: string | null;
  createdDate?: Moment;
}

export const fepActionKind = recordKind<FepAction>({
  modelName: 'QLApiFepAction',
  channel: 'TORV_FEP_ACTIONS',
  methodName: 'upsertFepAction',
  apiProperty: 'fepActions',
  fallbacks: { actionName: '', sourceStatus: '', completionDate: day, ...texts('description', 'riskRating') },
});
