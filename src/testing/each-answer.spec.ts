/*
 * Checks how forms react when an answer is changed or given again. The first test works on drafts
 * without a page and compares the fields that lost their value with the dependents in the merge
 * rules of the record's kind. The second opens the form pages, drives them through Form as a user
 * would, and expects repeated answers to change nothing. Both share one app, whose clock stands
 * still.
 */
import { type FormDefinition } from '@/components/record-form/form-definition';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { kindOf } from '@/records/record-lists';

import { farmTime } from './farm-time';
import { formDefinitions, formPages } from './form-definitions';
import { startSampleApp, type TestApp } from './season/test-app';

const time = farmTime('2026-10-14 08:00');
let app: TestApp;

beforeAll(async () => {
  app = await startSampleApp(() => time);
  app.leftOpen.close();
});
afterAll(() => app.end());

/** What is different on a new record after an answer was changed, emptied, typed again and given once more. */
function changedWith(field: string, form: FormDefinition<AnyRecord>): string[] {
  const fields = app.openForm(form).fields as unknown as Record<string, string>;
  for (const name of form.fieldNames) fields[name] = '12';
  // '34' is the change, '' the emptying, '1' and '12' the typing, the last '12' the repeat. The
  // field ends as it began, so what still differs was emptied on the way: if B hangs on A,
  // changing A gives ['B'].
  for (const answer of ['34', '', '1', '12', '12']) fields[field] = answer;
  return form.fieldNames.filter((name) => fields[name] !== '12');
}

it('another answer empties what hangs on it, and nothing else', async () => {
  for (const form of await formDefinitions(app)) {
    const { listName } = form.of;
    const { dependents = [] } = kindOf(listName).mergeRules;
    for (const field of form.fieldNames as string[]) {
      const hanging = dependents.flatMap(([of, dependent]) => (of.includes(field) ? dependent : []));
      const changed = changedWith(field, form);
      expect.soft(changed.sort(), `${listName}: ${field}`).toEqual([...hanging].sort());
    }
  }
}, 60_000);

/** An open form, as its user sees it. */
class Form {
  constructor(private readonly page: HTMLElement) {}

  /** All that is typed, picked or chosen. */
  get shown(): string[] {
    // An element without a value gives its text, and an empty input gives an empty string.
    const answers = this.all<HTMLInputElement>('input, textarea, .on, .date');
    return answers.map((it) => it.value || it.textContent.trim());
  }

  get fields() {
    return this.all<HTMLInputElement>('input:not([readonly]), textarea');
  }

  /** The fixed answers to a question, or some of them. */
  get choices() {
    return this.all('app-choice-row');
  }

  /** Letter by letter, from an empty field on. */
  async type(place: number, text: string) {
    this.fields[place].focus();
    // Starts at length 0, so '250' is entered as '', '2', '25' and '250', and an empty text still
    // causes one input event.
    for (let length = 0; length <= text.length; length++) {
      this.fields[place].value = text.slice(0, length);
      this.fields[place].dispatchEvent(new Event('input', { bubbles: true }));
      await app.settle();
    }
    this.fields[place].blur();
    await app.settle();
  }

  async tap(place: number, answer: string) {
    this.choices[place].querySelector<HTMLElement>(answer)?.click();
    await app.settle();
  }

  /** One choice may lead to another question. */
  async fillIn() {
    for (const place of this.fields.keys()) await this.type(place, `${place + 10}`);
    // The rows are looked up again at each step, so a row that appears after a tap gets its turn
    // too.
    for (let place = 0; place < this.choices.length; place++) await this.tap(place, 'button:last-child');
  }

  private all<T extends HTMLElement>(what: string): T[] {
    return [...this.page.querySelectorAll<T>(what)];
  }
}

it('what is typed again or tapped twice leaves all answers as they were', async () => {
  for (const [name, sample] of await formPages(app)) {
    // A note belongs to a paddock, and an outcome to an animal.
    const isNew = !/Outcome|PaddockNote/.test(name);
    // A clone has the sample's content but is another object, so the identity check below still
    // has it filled in.
    for (const params of [sample, isNew ? {} : structuredClone(sample)]) {
      const page = await app.open([name, params] as unknown as WayTo);
      const form = new Form(page.element);
      if (params !== sample) await form.fillIn();
      const before = form.shown;
      for (const [place, { value }] of form.fields.entries()) {
        await form.type(place, value);
        expect.soft(form.shown, `${name}: ${value}`).toEqual(before);
      }
      for (const place of form.choices.keys()) {
        // Taps the answer that is already chosen; a row without one is left alone.
        await form.tap(place, '.on');
        expect.soft(form.shown, `${name}: choice ${place + 1}`).toEqual(before);
      }
      page.close();
    }
  }
  expect(app.alerts).toEqual([]);
}, 60_000);
