/*
 * Checks the order of deliveries, the nesting of blends and the wording of amounts. `line` and
 * `docket` build short records from text, and the nesting is written with one dash per level, so
 * '--Zinc' is part of a blend that is itself part of a blend.
 */
import { type FeedDocket, type FeedDocketItem } from '@/records/feed-docket';
import { farmTime } from '@/testing/farm-time';
import { readTab } from '@/testing/record-tabs';
import { tab } from '@/components/record-list/record-tabs';

import { deliveredAmount, docketLines, docketSection } from './dockets';

/** "2.5 TNE Barley"; a part of a blend names the blend's number. */
const line = (lineNumber: number, what: string, parentLineNumber?: number | null): FeedDocketItem => {
  // Splits at spaces, so a description has to be a single word. '12.48 TNE' leaves it undefined.
  const [quantity, unitCode, productDescription] = what.split(' ');
  const item = { id: lineNumber, lineNumber, parentLineNumber, isVisible: true };
  return { ...item, quantity: Number(quantity), unitCode, productDescription };
};
const docket = (deliveryReference: string, date: string, ...items: FeedDocketItem[]): FeedDocket => ({
  storedUnder: deliveryReference,
  deliveryReference,
  invoiceDate: farmTime(date),
  items,
});

it('lists the latest delivery first, with what came but not what that was mixed of', () => {
  const dockets = [
    docket('FD-2', '2026-08-03', line(2, '40 EA Salt'), line(1, '1 TNE Blend'), line(3, '600 KGM Barley', 1)),
    docket('FD-1', '2026-08-03', line(1, '1234.5678 LTR Treacle', 0)),
    docket('FD-3', '2026-08-11'),
    docket('FD-0', '2026-08-01', { ...line(1, '12.48 TNE'), productDescription: null! }),
  ];
  expect(readTab(tab('', docketSection(dockets)))).toEqual([
    0,
    undefined,
    '11 August, 2026',
    '03 August, 2026 | 1,234.568 LTR Treacle',
    '03 August, 2026 | 1 Tonne Blend, 40 Salt',
    '01 August, 2026 | 12.48 Tonnes',
  ]);
});

it('shows a blend with its parts, at any depth, and each line once', () => {
  const read = (...items: FeedDocketItem[]) =>
    docketLines(docket('FD-1', '2026-08-03', ...items)).map(
      ({ item, depth, isBlend }) => `${'-'.repeat(depth)}${item.productDescription}${isBlend ? ' of' : ''}`,
    );
  // 'Lost' names this hidden line as its blend and therefore moves to the top level. 'Itself' is
  // its own parent, so nothing leads to it and it is listed last.
  const hidden = { ...line(6, '1 EA Hidden'), isVisible: false };
  expect(
    read(
      line(4, '1 KGM Zinc', 2),
      line(1, '1 TNE Blend'),
      line(3, '1 KGM Barley', 1),
      line(2, '1 KGM Minerals', 1),
      hidden,
      line(7, '1 KGM Lost', 6),
      line(8, '1 KGM Itself', 8),
    ),
  ).toEqual(['Blend of', '-Minerals of', '--Zinc', '-Barley', 'Lost', 'Itself']);
  // Two lines share the number 1. 'Again' would have the barley as its part, but that is listed
  // already, so the circle ends there.
  expect(read(line(1, '1 TNE Blend'), line(2, '1 KGM Barley', 1), line(1, '1 KGM Again', 2))).toEqual([
    'Blend of',
    '-Barley of',
    '--Again',
  ]);
});

// 'Tonne' is used for exactly 1. A unit without a translation, such as 'LTR', is shown as it is,
// and a missing quantity reads like 0.
it.each([
  [1, 'TNE', '1 Tonne'],
  [0.5, 'TNE', '0.5 Tonnes'],
  [0, 'TNE', '0.000 Tonnes'],
  [12345.12345, 'KGM', '12,345.123 kg'],
  [3, 'EA', '3'],
  [3, 'LTR', '3 LTR'],
  [undefined, undefined, '0.000'],
])('says that %s %s are %s', (quantity, unitCode, text) => {
  expect(deliveredAmount({ ...line(1, '1 EA Salt'), quantity, unitCode })).toBe(text);
});
