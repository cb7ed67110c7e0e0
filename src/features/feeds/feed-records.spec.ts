/*
 * Tests feed records from the list to the form: how feedSections groups and words them, what
 * feedPage shows and repeats, when answers suffice, how a save merges with a change from another
 * phone, and when grazing gets a warning. The helpers build records on the paddocks and products
 * below, and read turns sections into plain texts, so that an expectation looks much like the
 * screen. AnsweredApp stands in for the app where an action opens a page, asks for confirmation or
 * saves.
 */
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type FeedApplication } from '@/records/feed-application';
import { PaddockInFeedApplication } from '@/records/land/lines';
import { type FeedProduct } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { grazed, ofProduct, onPaddock, paddock, product, sprayed } from '@/testing/land';
import { nowIs } from '@/testing/treatments';

import { feedForm, grazedTooEarly, hasPlace, isFed } from './feed-form';
import { feedPage, feedSections, removeFeed } from './feed-records';

/**
 * Sold is inactive: records must still show its name, but a repeated record may not choose it
 * again.
 */
const paddocks = [paddock('North'), paddock('Sold', { active: false })];
const products = [
  product<FeedProduct>('Hay', { origin: 'Kestrow', category: 'Harvested and Stored' }),
  product<FeedProduct>('Oats', { type: 'Custom', origin: 'Kestrow', category: 'Grazed' }),
];
/**
 * Marks a line as taken back; such lines stay in the record and must not be shown.
 */
const gone = { active: false };
/**
 * A record for a mob that is not in a paddock, made from a grazing one so that the other fields
 * are filled in.
 */
const fed = (feedLocation: string, on: string, but: Partial<FeedApplication> = {}): FeedApplication =>
  Object.assign(grazed('North', on), { feedLocation, paddock: null, ...but });

/**
 * The empty list is the product cabinet. Each section becomes its heading, with open or closed
 * before it if it folds, followed by a text for each row.
 */
const read = (...applications: FeedApplication[]) =>
  feedSections([applications, paddocks, products, []]).map(({ heading, folds, records, row }) => [
    `${folds ? (folds.isOpenAtFirst ? 'open ' : 'closed ') : ''}${heading}`,
    ...records.map((record) => {
      const { name, detail, summary, state } = row(record);
      return [name, detail, summary, state].join(' | ');
    }),
  ]);

it('lists each day from morning to evening, the latest first', () => {
  const mob = (groupMobName: string, feedingDuration = 'AM') => ({ groupMobName, feedingDuration });
  const hay = [
    ofProduct('2500.5 Bales of Hay'),
    ofProduct('1 kg of Oats', gone),
    ofProduct('1 Bales of Hay'),
  ];
  // Goes back 365 days. As 29 February 2024 lies in between, 1 June 2024 becomes 2 June 2023, not
  // 1 June.
  const before2024 = (on: string) => grazed('North', on).appliedDate - 365 * 86_400_000;
  // The records go in unordered. On 3 June both AM mobs come before All Day, and Mob 2 before Mob
  // 10. The year stands in the first heading and again where it changes. Paddock "Elsewhere" is
  // not in the list, so its place stays empty.
  expect(
    read(
      grazed('1/2 of Sold', '3 Jun', 'All Day'),
      Object.assign(grazed('Elsewhere', '3 Jun'), mob('Mob 10')),
      fed('Feed Pad', '3 Jun', { ...mob('Mob 2'), products: hay }),
      grazed('250 m2 of North', '4 Jun', 'PM'),
      grazed('North', '2 Jun'),
      fed('Milking Shed', '1 Jun', { appliedDate: before2024('1 Jun') as never }),
    ),
  ).toEqual([
    ['History'],
    ['open Tue 4 June 2024', 'Herd A | North (250 m2) | PM | '],
    [
      'open Mon 3 June',
      'Mob 2 | Feed\u00a0Pad | AM | Hay 2,500.5 Bales, Hay 1 Bale',
      'Mob 10 |  | AM | ',
      'Herd A | Sold (1/2) | All Day | ',
    ],
    ['open Sun 2 June', 'Herd A | North | AM | '],
    ['open Fri 2 June 2023', 'Herd A | Milking\u00a0Shed | AM | '],
  ]);
  // Seven days are open at first, so of eight just the earliest is closed.
  const eightDays = ['1', '2', '3', '4', '5', '6', '7', '8'].map((day) => grazed('North', `${day} Jun`));
  expect(read(...eightDays).filter(([heading]) => heading.startsWith('closed'))).toHaveLength(1);
});

it('tells where a mob was, when, and what it got besides', () => {
  const choice = { paddocks, products, cabinet: [] };
  const facts = (application: FeedApplication) =>
    feedPage(application, choice).facts!.map((line) => Object.values(line).join(' | '));
  // The Oats were taken back and must not appear among the facts.
  const withHay = { products: [ofProduct('2 Bales of Hay'), ofProduct('1 kg of Oats', gone)], notes: 'Wet' };
  expect(facts(Object.assign(grazed('40% of North', '3 Jun', 'All Day'), withHay))).toEqual([
    'North (40%) | Grazed All Day',
    '2 Bales of Hay\nHarvested and Stored',
    'Wet',
  ]);
  // The notes keep their line even when they are empty.
  expect(facts(fed('Feed Pad', '3 Jun'))).toEqual(['Feed Pad | AM', '']);
});

it('repeats where and what can still be chosen, with a place for what can’t, and without date and notes', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  // The action comes from the page of another record on purpose: it must repeat the record it is
  // run with, not the one the page was built for.
  const { actions } = feedPage(grazed('North', '3 Jun'), { paddocks, products, cabinet: [] }).standing;
  // One line that can be chosen again, one for a Custom product while the cabinet is empty, and
  // one that was taken back.
  const lines = [ofProduct('2 Bales of Hay'), ofProduct('1 kg of Oats'), ofProduct('1 Bales of Hay', gone)];
  for (const where of ['1/2 of North', 'Sold']) {
    await app.run(
      actions![0],
      Object.assign(grazed(where, '3 Jun', 'PM'), { products: lines, notes: 'Wet' }),
    );
  }
  // Each run opened a page, and startsFrom is the new record that page was given.
  const [again, elsewhere] = app.asked.map(
    ({ params }) => (params as object as { startsFrom: FeedApplication }).startsFrom,
  );
  expect(again).toMatchObject({
    groupMobName: 'Herd A',
    feedingDuration: 'PM',
    paddock: { areaGrazed: '1/2' },
  });
  // The date is left to the form, which takes today. Sold is inactive, so its paddock is not
  // carried over.
  expect([again.appliedDate, again.notes, elsewhere.paddock]).toEqual([undefined, undefined, null]);
  // Hay keeps its amount, the Oats leave an empty line to be filled in, and the line that was
  // taken back is gone.
  expect(again.products.map(({ amount, productExternalGUID }) => `${amount} ${productExternalGUID}`)).toEqual(
    ['2 Hay', 'null null'],
  );
  expect(app.counted).toEqual(['RepeatFeedButton', 'RepeatFeedButton']);
});

// The columns are a title, the changes to a valid grazing record, and the expected results of
// hasPlace and isFed.
it.each<[string, Partial<FeedApplication>, boolean, boolean]>([
  ['a mob that grazes', {}, true, true],
  [
    'a mob on a paddock that was taken back',
    { paddock: { ...new PaddockInFeedApplication(), ...gone } },
    false,
    true,
  ],
  ['nobody', { groupMobName: ' ' }, true, false],
  ['a feed without an amount', { products: [ofProduct('0 Bales of Hay')] }, true, false],
  ['no feed at the shed', { feedLocation: 'Milking Shed', paddock: null }, true, false],
  ['feed at the shed', { feedLocation: 'Milking Shed', products: [ofProduct('2 Bales of Hay')] }, true, true],
])('knows whether %s can be recorded', (_, but, place, feed) => {
  const answers = Object.assign(grazed('North', '3 Jun'), but);
  expect([hasPlace(answers), isFed(answers)]).toEqual([place, feed]);
});

it('takes a mob from its paddock when it is fed at the shed instead, whatever another phone has said of the paddock', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const application = grazed('1/2 of North', '3 Jun');
  // Stores a copy, so that the record given to the form is not the same object as the stored one.
  await farmService.save('feedApplications', asNew(structuredClone(application)));
  const form = app.openForm(feedForm, application);
  // Comes after the form was opened, so the form still works from the earlier paddock and knows
  // nothing of the notes.
  await farmService.save(
    'feedApplications',
    asNew({
      ...application,
      paddock: new PaddockInFeedApplication({ paddockExternalGUID: 'Sold' }),
      notes: 'Wet',
    }),
  );
  form.answer({ feedLocation: 'Milking Shed', products: [ofProduct('2 Bales of Hay')] });
  await form.save();
  const [saved] = await farmService.load('feedApplications');
  // The notes from the other phone survive because the form did not change them. The paddock was
  // changed on both sides, and the one from the form wins, cleared but with its own externalGUID.
  expect(saved).toMatchObject({
    feedLocation: 'Milking Shed',
    notes: 'Wet',
    paddock: {
      externalGUID: application.paddock!.externalGUID,
      active: false,
      paddockExternalGUID: null,
      areaType: null,
      areaGrazed: null,
    },
  });
  // Clearing the paddock touches only what is saved; the form still has it if the user switches
  // back.
  expect(form.answers().paddock).toEqual(application.paddock);

  // Answers the question that removeFeed asks before it removes the record.
  app.yes();
  await app.run(removeFeed, saved);
  expect(await farmService.load('feedApplications')).toEqual([]);
  expect(app.news).toEqual([]);
});

// By these rows the first spray withholds North until 5 June PM and the second until 8 June AM.
// The second is applied on 6 June PM, so that morning is still free, while All Day takes in the
// afternoon and gets the warning. The clear date itself is free again.
it.each([
  ['5 Jun', 'AM', 'Clear By: Wed 5 Jun 2024 PM'],
  ['5 Jun', 'PM', ''],
  ['5 Jun', 'All Day', 'Clear By: Wed 5 Jun 2024 PM'],
  ['6 Jun', 'AM', ''],
  ['6 Jun', 'PM', 'Clear By: Sat 8 Jun 2024 AM'],
  ['6 Jun', 'All Day', 'Clear By: Sat 8 Jun 2024 AM'],
  ['8 Jun', 'AM', ''],
])('warns of grazing on %s %s what is sprayed: "%s"', (on, when, warning) => {
  const sprays = [sprayed([onPaddock('North')], '4 Jun AM', 1), sprayed([onPaddock('North')], '6 Jun PM', 1)];
  expect(grazedTooEarly(grazed('North', on, when), sprays, paddocks)).toBe(warning);
  // East was not sprayed, and a mob at the Feed Pad grazes no paddock, so neither gets a warning.
  expect(grazedTooEarly(grazed('East', on, when), sprays, paddocks)).toBe('');
  expect(grazedTooEarly(fed('Feed Pad', on, { feedingDuration: when }), sprays, paddocks)).toBe('');
});
