import { type Moment } from '@/core/dates/time';

import { type AnyRecord } from './feed-object-base';
import { recordKind } from './record-kind';

/** What came with feed that the farm had ordered. Only the server makes dockets, and the app never changes one. */
export interface FeedDocket extends AnyRecord {
  deliveryReference?: string;
  invoiceDate: Moment;
  distributor?: string | null;
  cancelled?: boolean;
  items?: FeedDocketItem[];
}

export interface FeedDocketItem {
  /** No other line of any docket has it. */
  id: number | string;
  lineNumber: number;
  /** The line that this one belongs to; none, or 0, when it stands for itself. */
  parentLineNumber?: number | null;
  isVisible: boolean;
  productDescription: string;
  quantity?: number;
  /** "TNE" are tonnes, "KGM" kilograms, "EA" pieces. */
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
