/*
 * Checks which practices the service hands out: the app's own when storage has nothing usable, the
 * stored ones when version and shape fit. Each test starts on an emptied device. Most compare the
 * result of topicsOf, which first stores a config if it gets one, then turns each topic into its
 * name and number of pages, such as "Sent 1".
 */
import { TestBed } from '@angular/core/testing';
import Ajv from 'ajv';

import config from '@/assets/data/practices-info.config.json';
import schema from '@/assets/data/practices-info-schema_v1.json';
import { EventService } from '@/core/events/event.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { emptyDevice } from '@/testing/signed-in';

import { PracticesInfoService } from './practices-info.service';

const page = { subTopicName: 'Cooling', pageTitle: 'MILK', type: 'infoPage' };
/**
 * Both parameters are unknown so that a test can pass values of the wrong type.
 */
const sent = (subTopics: unknown, specVersion: unknown = '1') => ({
  specVersion,
  topics: [{ topicName: 'Sent', subTopics }],
});

async function topicsOf(stored?: object): Promise<string[]> {
  if (stored) {
    const storage = TestBed.inject(SessionStorageService);
    await storage.saveValue('feed:CLIENT_SETTINGS:PracticesConfig', stored);
  }
  const topics = await TestBed.inject(PracticesInfoService).loadTopics();
  return topics.map(({ topicName, subTopics }) => `${topicName} ${subTopics.length}`);
}

beforeEach(() => emptyDevice());

it('has practices of its own, in the format that its schema describes', async () => {
  const ajv = new Ajv({ allErrors: true });
  expect([ajv.validate(schema, config), ajv.errorsText()]).toEqual([true, 'No errors']);
  // Six topics. Other tests take a length of 6 as the sign of the app's own practices, since what
  // they send has a single topic.
  const own = ['Practices & Procedures 3', 'Milk 6', 'Animals 6', 'Land 3', 'Structures 3', 'People 2'];
  expect(await topicsOf()).toEqual(own);
});

// Each row spoils one thing. For the page that is null, the null is removed first, and the topic
// then fails because its list of pages is empty.
it.each<[string, unknown, unknown?]>([
  ['another version', [page], '2'],
  ['a number for the version', [page], 1],
  ['no list of pages', 'none'],
  ['no page but null', [null]],
  ['a list of numbers', [{ ...page, elements: [{ type: 'ul', items: [7] }] }]],
  ['a text that is none', [{ ...page, elements: [{ type: 'section', elements: [{ type: 'p', text: 7 }] }] }]],
])('takes its own when what was sent has %s', async (_, subTopics, version) => {
  expect(await topicsOf(sent(subTopics, version))).toHaveLength(6);
});

it('leaves out null, and the topics that can’t be used', async () => {
  const section = { type: 'section', text: null, style: { color: null }, elements: [null], level: null };
  const list = { type: 'ul', items: [null, 'Cool it', { text: 'Quickly', elements: null }] };
  const { topics } = sent([{ ...page, elements: [section, null, list] }, null]);
  // Of these three, the null is dropped and "Broken" fails since 7 is no page. "Sent" stays with
  // one page, as its second is null.
  const practices = { specVersion: '1', topics: [null, { topicName: 'Broken', subTopics: [7] }, ...topics] };
  expect(await topicsOf(practices)).toEqual(['Sent 1']);
  const [{ subTopics }] = await TestBed.inject(PracticesInfoService).loadTopics();
  // Members that were null are gone together with their names, and lists close up around removed
  // entries.
  expect(subTopics[0].elements).toEqual([
    { type: 'section', style: {}, elements: [] },
    { type: 'ul', items: ['Cool it', { text: 'Quickly' }] },
  ]);
});

it('shows what was sent after the next download, without the place of the farm’s own document', async () => {
  expect(await topicsOf()).toHaveLength(6);
  // Two pages are stored but one is counted later: the "practicesPage" is filtered out, while an
  // element of the unknown type "new" doesn't spoil its page.
  const practices = sent([
    { ...page, type: 'practicesPage' },
    { ...page, elements: [{ type: 'new' }] },
  ]);
  // Still the app's own, because the promise of the first load is kept although storage has
  // changed. Only the event below makes the service read again.
  expect(await topicsOf(practices)).toHaveLength(6);
  TestBed.inject(EventService).publish('feed:refreshed');
  expect(await topicsOf()).toEqual(['Sent 1']);
});
