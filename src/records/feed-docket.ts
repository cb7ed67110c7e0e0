import { type Moment } from '@/core/dates/time';

import { type AnyRecord } from './feed-object-base';
import { recordKind } from './record-kind';

/** A delivery of feed that the farm had ordered. Only the server makes dockets; the app never changes them. */
export interface FeedDocket extends AnyRecord {
  deliveryReference?: string;
  invoiceDate: Moment;
  distributor?: string | null;
  cancelled?: boolean;
  items?: FeedDocketItem[];
}

export interface FeedDocketItem {
  /** Unique among all lines of all dockets. */
  id: number | string;
  lineNumber: number;
  /** The line that this one belongs to. Without it, or with 0, the line stands alone. */
  parentLineNumber?: number | null;
  isVisible: boolean;
  productDescription: string;
  quantity?: number;
  /** "TNE" (tonnes), "KGM" (kilograms) or "EA" (pieces). */
  unitCode?: string;
  /** The declaration that the feed suits dairy animals. */
  fileName?: string | null;
  fileID?: string | null;
}

export const feedDocketKind = recordKind<FeedDocket>({
  modelName: 'QLApiFeedDocket',
  channel: 'TORV_FEED_DOCKETS',
  apiProperty: 'feedDockets',
  fallbacks: { items: [] },
});
