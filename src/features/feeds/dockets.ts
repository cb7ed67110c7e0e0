/*
 * Prepares feed deliveries for the list and the detail page. `docketLines` turns the flat items of
 * a docket into a tree written as a list, in which each blend is followed by its ingredients at a
 * greater `depth`. The list's rows use just the lines at depth 0, with amounts worded by
 * `deliveredAmount`. `docketStanding` supplies the heading and messages for a single docket.
 */
import { type RecordStanding } from '@/components/record-detail/record-detail.component';
import { type RecordRow, type RecordSection, withoutHeading } from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { compareByLetter } from '@/core/lists/natural-order';
import { sortedBy } from '@/core/lists/sorted-by';
import { joined, markup, type Message } from '@/core/texts/markup';
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type FeedDocket, type FeedDocketItem } from '@/records/feed-docket';
import { formatAmount } from '@/features/land/product-texts';

export const feedDockets: Pick<RecordScreens<FeedDocket>, 'detailPage'> = {
  detailPage: (feedDocket) => wayTo('FeedDocketDetailPage', { feedDocket }),
};

/** A line of a delivery. Blends are followed by their ingredients. */
export interface DocketLine {
  readonly item: FeedDocketItem;
  /** How many blends the line is part of. */
  readonly depth: number;
  readonly isBlend: boolean;
}

export function docketSection(dockets: readonly FeedDocket[]): RecordSection<FeedDocket> {
  // Sorts a copy, as `sort` would reorder the caller's array. Equal dates give a difference of 0,
  // which lets the reference decide.
  const latestFirst = [...dockets].sort(
    (one, other) =>
      other.invoiceDate - one.invoiceDate ||
      compareByLetter(one.deliveryReference ?? '', other.deliveryReference ?? ''),
  );
  return withoutHeading(latestFirst, docketRow);
}

function docketRow(docket: FeedDocket): RecordRow<FeedDocket> {
  const delivered = docketLines(docket).filter(({ depth }) => !depth);
  return {
    name: formatDate(docket.invoiceDate, 'DD MMMM, YYYY'),
    detail: joined(
      delivered.map(({ item }) =>
        joined([deliveredAmount(item), markup`<b>${item.productDescription}</b>`], ' '),
      ),
    ),
  };
}

export function docketLines({ items = [] }: FeedDocket): DocketLine[] {
  const visible = sortedBy(
    items.filter(({ isVisible }) => isVisible),
    ({ lineNumber }) => [lineNumber],
  );
  const numbers = new Set(visible.map(({ lineNumber }) => lineNumber));
  // Holds the lines not listed yet. The final `return` depends on its order: the first call takes
  // out all that can be reached from the top, and the second lists the rest, such as a line that
  // names itself as its parent.
  const left = new Set(visible);
  const withParts = (items: readonly FeedDocketItem[], depth: number): DocketLine[] => {
    // The whole level is taken out before parts are looked for. Otherwise lines that name each
    // other as parents would be listed twice or recurse without end.
    for (const item of items) left.delete(item);
    return items.flatMap((item) => {
      // Reads `left` afresh for each item, so a part that an earlier item has claimed isn't found
      // again.
      const parts = [...left].filter(({ parentLineNumber }) => parentLineNumber === item.lineNumber);
      const its = withParts(parts, depth + 1);
      return [{ item, depth, isBlend: its.length > 0 }, ...its];
    });
  };
  // A line also stands on its own if its parent is 0 or isn't among the visible lines. It would
  // otherwise vanish along with a hidden blend.
  const onTheirOwn = visible.filter(
    ({ parentLineNumber }) => !parentLineNumber || !numbers.has(parentLineNumber),
  );
  // Each line is listed once, even if the line numbers contradict each other.
  return [...withParts(onTheirOwn, 0), ...withParts([...left], 0)];
}

/** "12.48 Tonnes", "600 kg", "2" */
export function deliveredAmount({ quantity, unitCode }: FeedDocketItem): string {
  const units: Record<string, string> = { TNE: quantity === 1 ? 'Tonne' : 'Tonnes', KGM: 'kg', EA: '' };
  // `??` keeps the empty text for 'EA', so that 3 pieces read "3". Unknown codes are shown
  // unchanged, as in "3 LTR".
  const unit = units[unitCode ?? ''] ?? unitCode;
  // Both 0 and a missing quantity become '0.000'. The filter drops an empty unit, which would
  // leave a space at the end.
  return [quantity ? formatAmount(quantity) : '0.000', unit].filter((text) => text).join(' ');
}

export function docketStanding(docket: FeedDocket): RecordStanding<FeedDocket> {
  const { deliveryReference, distributor, invoiceDate } = docket;
  const messages: Message[] = [`Delivery Date: ${formatDate(invoiceDate, 'DD/MM/YYYY')}`];
  return {
    heading: `Reference: ${deliveryReference ?? ''}`,
    messages: distributor ? [...messages, distributor] : messages,
  };
}
