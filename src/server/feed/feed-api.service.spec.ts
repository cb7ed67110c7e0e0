import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type Feed } from '@/server/transport/server-messages';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FeedApiService } from './feed-api.service';
import { type FeedHandler, feedHandlers } from './feed-handlers';
import { type FeedDownload } from './feed-list.service';
import { SettingsService } from '@/server/settings/settings.service';

/** A handler that always fails. */
const faulty: FeedHandler = {
  channel: 'TANKER_ETA',
  handleFeed: async () => {
    throw new Error('No such tanker');
  },
};

let storage: SessionStorageService;
let published: unknown[];

beforeEach(async () => {
  await emptyDevice();
  TestBed.configureTestingModule({ providers: [{ provide: feedHandlers, useValue: faulty, multi: true }] });
  await signIn();
  storage = TestBed.inject(SessionStorageService);
  published = [];
  const eventService = TestBed.inject(EventService);
  eventService.subscribe('feed:refreshed', () => published.push('refreshed'));
  eventService.subscribe('user:logout-initiated', (...payload) => published.push(payload));
});

const download = (feeds: Record<string, Feed | null>, answer: Partial<FeedDownload> = {}) =>
  TestBed.inject(FeedApiService).processFeedListResponse({
    responseCode: '0',
    timestamp: 5,
    requestedAt: 0,
    isIncremental: false,
    channels: [],
    feeds,
    ...answer,
  });
const full = (data: unknown): Feed => ({ data, updateType: 'FULL' });
const changes = (data: unknown): Feed => ({ data, updateType: 'INCREMENTAL' });

it.each<[string, string, (Feed | null)[], unknown]>([
  ['FARMS_SUMMARY', 'FARMS_SUMMARY:farmSummaries', [full([{ id: 100 }]), full([])], []],
  ['FARMS_SUMMARY', 'FARMS_SUMMARY:farmSummaries', [full([{ id: 7 }]), full(null)], [{ id: 7 }]],
  ['TORV_FEED_PRODUCTS', 'TORV_FEED_PRODUCTS_GLOBAL:', [full([1]), changes([2])], [2]],
  ['FARMS_USERS', 'FARMS_USERS:', [full({ 1: 'A' }), changes({ 2: 'B' })], { farmUsers: { 1: 'A', 2: 'B' } }],
  ['FARMS_USERS', 'FARMS_USERS:', [full({ 1: 'A' }), full({})], { farmUsers: { 1: 'A' } }],
  ['CLIENT_SETTINGS', 'CLIENT_SETTINGS:Practices', [full({ Practices_v12: { a: 1 } })], { a: 1 }],
  [
    'TORV_PADDOCKS',
    'TORV_PADDOCKS:100',
    [changes({ 100: { paddocks: { A: { name: 'A' } } } }), full({ 100: { paddocks: {} }, 200: {} })],
    { farmId: 100, paddocks: { A: { name: 'A' } } },
  ],
  [
    'TORV_PADDOCKS',
    'TORV_PADDOCKS:100',
    [
      full({ 100: { paddocks: { A: {}, B: { area: 1 } } } }),
      changes({ 100: { paddocks: { A: null, B: { name: 'B' }, C: 'down' } } }),
    ],
    { farmId: 100, paddocks: { A: {}, B: { name: 'B' } } },
  ],
  [
    'TORV_GENERIC_TREATMENTS',
    'TORV_GENERIC_TREATMENTS:100',
    [full({ 100: { animalTreatments: { T: {} } } }), full({ 100: { animalTreatments: {} } })],
    expect.objectContaining({ farmId: 100, animalTreatments: {} }),
  ],
  [
    'TORV_GENERIC_TREATMENTS',
    'TORV_GENERIC_TREATMENTS:100',
    [
      full({ 100: { animalTreatments: { T: { id: 1 }, U: { id: 2 } } } }),
      full({ 100: { animalTreatments: null } }),
      full({ 100: null }),
      full(null),
      null,
      full({ 100: { animalTreatments: { T: null, U: { id: 3 }, V: null } } }),
    ],
    expect.objectContaining({ animalTreatments: { T: { id: 1 }, U: { id: 3 } } }),
  ],
  [
    'TORV_PADDOCKS',
    'TORV_PADDOCKS:100',
    [
      full({
        100: {
          paddocks: {
            old: { externalGUID: 'A', lastChanged: 1 },
            A: { externalGUID: 'A', lastChanged: 3 },
            new: { externalGUID: 'A', lastChanged: 2 },
          },
        },
      }),
    ],
    { farmId: 100, paddocks: { A: { externalGUID: 'A', lastChanged: 3 } } },
  ],
  [
    'TORV_AGRICHEMICAL_APPLICATIONS',
    'TORV_AGRICHEMICAL_APPLICATIONS:100',
    [full({ 100: { S: { id: 1 } } })],
    { farmId: 100, applications: { S: { id: 1 } } },
  ],
  [
    'TORV_MHC_DATA',
    'TORV_MHC_DATA:farmDetails:100',
    [full({ users: { 1: {} }, farms: { 100: { mhcData: { 17: { id: 1 } } } } })],
    { farmId: 100, mhcData: { 17: { id: 1 } } },
  ],
])('keeps %s under %s', async (channel, key, feeds, expected) => {
  for (const feed of feeds) await download({ [channel]: feed });
  expect(await storage.loadValue(`feed:${key}`)).toEqual(expected);
});

it('keeps all that it can when a channel is faulty, and says so at the end', async () => {
  const feeds = { TANKER_ETA: full({}), TORV_PLANTS: full(['Dock']) };
  await expect(download(feeds, { settings: { firstName: 'Kim' } })).rejects.toThrow('No such tanker');
  expect(await storage.loadValue('feed:TORV_PLANTS:')).toEqual(['Dock']);
  expect(await TestBed.inject(SettingsService).loadSettings()).toEqual({ firstName: 'Kim' });
  expect(published).toEqual(['refreshed']);
});

it.each([
  ['TOKEN_INVALID_PASSWORD_CHANGED', /password has been changed/],
  ['TOKEN_INVALID_ACCESS_DENIED', /do not have access to Harnwick/],
  ['TOKEN_INVALID', /session has expired/],
])('signs the user out on %s', async (errorID, reason) => {
  const refused = download({ TORV_PLANTS: full(['Dock']) }, { responseCode: '-1', errorID });
  await expect(refused).rejects.toMatchObject({ hideFromUser: true });
  expect(published).toEqual([[false, expect.stringMatching(reason)]]);
  expect(await storage.loadValue('feed:TORV_PLANTS:')).toBeNull();
});
