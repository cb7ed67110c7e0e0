/*
 * Sifts data of unknown shape down to the topics that can be used. Small checks are combined into
 * larger ones for lists, optional values and objects, and the topic check runs on data from which
 * nulls have been removed at every depth. One bad page or element rejects its whole topic, but not
 * the other topics.
 */
import { type PracticesTopic } from '@/records/practices-info';

type Check = (value: unknown) => boolean;

const text: Check = (value) => typeof value === 'string';
const optional =
  (check: Check): Check =>
  (value) =>
    value === undefined || check(value);
const listOf =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(check);
/**
 * Members without a check are ignored, so additional names don't make a value fail.
 */
const withMembers =
  (members: Record<string, Check>): Check =>
  (value) =>
    value instanceof Object &&
    Object.entries(members).every(([name, check]) => check((value as Record<string, unknown>)[name]));

/**
 * The arrow function delays the access to `element`, which is declared below and itself uses
 * `children`. Passing it directly would throw when the module loads.
 */
const children = optional(listOf((value) => element(value)));
const element = withMembers({
  text: optional(text),
  href: optional(text),
  style: optional(withMembers({})),
  elements: children,
  compressedElements: children,
  expandedElements: children,
  items: optional(listOf((item) => text(item) || element(item))),
});
const subTopic = withMembers({ subTopicName: text, pageTitle: text, elements: children });
const pages = listOf(subTopic);
const topic = withMembers({
  topicName: text,
  // Removing nulls can empty a list of pages, and a topic without pages is refused.
  subTopics: (value) => pages(value) && !!(value as unknown[]).length,
});

/**
 * The topics that the app can show; `null` counts as missing. Elements of unknown types are left out when they are
 * drawn.
 */
export function usableTopics(sent: unknown): PracticesTopic[] {
  const topics = withoutNulls(sent);
  return Array.isArray(topics) ? (topics.filter(topic) as PracticesTopic[]) : [];
}

function withoutNulls(value: unknown): unknown {
  const isThere = (member: unknown) => member !== null;
  if (Array.isArray(value)) return value.filter(isThere).map(withoutNulls);
  if (!(value instanceof Object)) return value;
  const members = Object.entries(value).filter(([, member]) => isThere(member));
  return Object.fromEntries(members.map(([name, member]) => [name, withoutNulls(member)]));
}
