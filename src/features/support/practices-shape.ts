import { type PracticesInfoConfig } from '@/records/practices-info';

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
const withMembers =
  (members: Record<string, Check>): Check =>
  (value) =>
    value instanceof Object &&
    Object.entries(members).every(([name, check]) => check((value as Record<string, unknown>)[name]));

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
const config = withMembers({
  topics: listOf(withMembers({ topicName: text, subTopics: listOf(subTopic) })),
});

/** Whether the app can show it. Kinds of elements that it doesn't know draw nothing. */
export function isPracticesInfo(value: unknown): value is PracticesInfoConfig {
  return config(value);
}
