/*
 * Checks the timeline titles of feed records. Each case replaces a few fields of a plain grazing
 * record.
 */
import { type FeedApplication } from '@/records/feed-application';
import { grazed, ofProduct, paddock } from '@/testing/land';

import { feeds } from './feeds';

const hay = (active: boolean) => ({ products: [ofProduct('2 Bales of Hay', { active })] });
/**
 * `Object.assign` replaces `paddock` as a whole, so the cases spread this line to keep the fields
 * that they don't change.
 */
const line = grazed('North', '3 Jun').paddock!;

it.each<[string, Partial<FeedApplication>]>([
  ['Grazing, North, Herd A', {}],
  ['Grazing, North, Herd A', hay(false)],
  ['Feed, North, Herd A', hay(true)],
  ['Feed, Feed Pad, Herd A', { feedLocation: 'Feed Pad', paddock: { ...line, active: false }, ...hay(true) }],
  ['Grazing, Herd A', { paddock: { ...line, paddockExternalGUID: 'Elsewhere' } }],
])('says "%s"', (title, but) => {
  const fed = Object.assign(grazed('North', '3 Jun'), but);
  expect(feeds.timeline!.title(fed, { allPaddocks: [paddock('North')] })).toBe(title);
});
