/*
 * Checks that two people's changes to one record give the same result whichever way they meet. In
 * one case their change is already stored when mine is saved from a page that still shows the old
 * record; in the other mine is saved on the old record and merged with theirs afterwards. The
 * changes are gathered from form fields, page buttons and removals, and each is tried against
 * each. The app, its alerts and its answers are shared, so the saves have to run one after
 * another.
 */
import { type RecordAction, type RecordChange } from '@/actions/record-action';
import { ActionRunner } from '@/actions/action-runner';
import { type RecordScreens } from '@/actions/record-screens';
import { halfDayOfDate, nowAt } from '@/core/dates/time';
import { fepActions } from '@/features/fep-actions/fep-actions';
import { cardOf } from '@/features/treatments/form/animal-card';
import { draftOf } from '@/features/treatments/form/treatment-draft';
import { removeTreatment } from '@/features/treatments/removal';
import { TreatmentFormService } from '@/features/treatments/form/treatment-form.service';
import { sickAndDiseased, treatments } from '@/features/treatments/treatments';
import { AnimalTreatment } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { comparable } from '@/records/merge/fields';
import { merge } from '@/records/merge/merging';
import { kindOf } from '@/records/record-lists';
import { asLoaded, refOf } from '@/server/farm-data/record-transaction';
import { queueKey } from '@/server/farm-data/queued-record';
import { RecordStore } from '@/server/farm-data/record-store';
import { FarmService } from '@/server/farm-data/farm.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { farmTime } from './farm-time';
import { formDefinitions } from './form-definitions';
import { startSampleApp, type TestApp } from './season/test-app';

type Fields = Record<string, unknown>;
type Screens = RecordScreens<AnyRecord>;

/** What somebody changes of the record that a page shows. */
interface Change {
  /**
   * Names the change in the list of differences when the test fails.
   */
  readonly what: string;
  save(shown: AnyRecord): Promise<unknown>;
}

let time = farmTime('2026-10-14 08:00');
let app: TestApp;
/**
 * Gives each save a fresh id, so no record meets what an earlier save left in the store.
 */
let count = 0;

beforeAll(async () => {
  app = await startSampleApp(() => time);
  app.leftOpen.close();
});
afterAll(() => app.end());

/** Says yes to one question; what is asked next hangs on what is stored by then. */
function answerOnce() {
  // The handler replaces itself before it answers, so any further question gets no answer. The
  // result carries the fields of several questions at once. A date proposed by the question is
  // kept, otherwise the current half-day is used. The id of the dose contains the time, so doses
  // given at different times are different doses.
  app.answers = (_, { dateString, selectedAmPm }) => {
    app.answers = () => undefined;
    const { halfDay, today } = nowAt(time);
    const dosage = { externalGUID: `dose ${time}`, active: true, administeredDate: halfDay };
    const timestamp = dateString ? halfDayOfDate(dateString, selectedAmPm === 'pm') : halfDay;
    return { choice: 'Confirm', dosage, timestamp, completionDate: today, completedBy: 'Aroha' };
  };
}

/** Another record's value of a field. A list gets an entry of another record, or loses its first. */
function otherAnswers(record: AnyRecord, field: string, records: readonly AnyRecord[]): unknown[] {
  // Gives at most one answer for a single value and at most two for a list. If the list is [a, b]
  // and another record has c, the answers are [a, b, c] and [b]. Values are compared by content,
  // and a field for which no other value is known gives no answer.
  const value = (record as Fields)[field];
  const others = records.flatMap((one) => (one as Fields)[field] ?? []);
  const known = new Set([value].flat().map((one) => comparable(one)));
  const another = others.find((other) => comparable(other) && !known.has(comparable(other)));
  if (!Array.isArray(value)) return another === undefined ? [] : [another];
  const [first, ...left] = value as (object | string)[];
  // Entries with an `active` field are switched off instead of dropped, which is how lines are
  // removed.
  const isLine = typeof first === 'object' && 'active' in first;
  return [
    ...(another ? [[...(value as unknown[]), another]] : []),
    ...(first ? [isLine ? [{ ...first, active: false }, ...left] : left] : []),
  ];
}

const running = (action: RecordAction<AnyRecord>) => (shown: AnyRecord) =>
  app.get(ActionRunner).run(action, [shown]);

async function actionsOn(of: Screens, record: AnyRecord): Promise<Change[]> {
  // The page is opened only to read its buttons. Buttons that open something are left out, as they
  // change nothing themselves. Of several with the same label the last one counts.
  const page = await app.open(of.detailPage(record));
  const { buttons } = page;
  page.close();
  const isChange = (action: RecordAction<AnyRecord>): action is RecordChange<AnyRecord> =>
    !('opens' in action);
  const actions = new Map(buttons.filter(isChange).map((action) => [action.label([record]), action]));
  return [...actions].map(([what, action]) => ({ what, save: running(action) }));
}

/** The record as it is stored once somebody has changed it on a page that showed `shown`, while `stored` had come. */
async function savedAfter({ save }: Change, { listName }: Screens, shown: AnyRecord, stored = shown) {
  const kind = kindOf(listName);
  const externalGUID = `record ${++count}`;
  const ref = refOf(kind, { ...shown, externalGUID });
  const store = app.get(RecordStore);
  // Copied, because the same record serves for many saves and must not be altered by one of them.
  const records = { [externalGUID]: { ...structuredClone(stored), externalGUID } };
  await store.storeDownload(kind, ref.farmId, records, undefined, store.newsCount());
  answerOnce();
  // Emptied before the save, so that afterwards the alerts tell about this save alone.
  app.alerts.length = 0;
  await save({ ...structuredClone(shown), externalGUID });
  const saved = (await store.loadRecord(ref))!;
  // Empties the queue of unsent changes, or it would grow with each of the thousands of saves.
  await app.get(SessionStorageService).changeValues([queueKey], (values) => values.set(queueKey, {}));
  return asLoaded(ref, saved);
}

/**
 * Kinds of records keep their state under different names; the first that is set counts.
 */
const stateOf = (record: AnyRecord) => {
  const { status, sourceStatus, outcome } = record as Fields;
  return status ?? sourceStatus ?? outcome;
};

/** One record of each state for each choice of actions that its page offers. */
async function samplesOf(of: Screens, records: readonly AnyRecord[]) {
  const samples = new Map<string, { record: AnyRecord; actions: Change[] }>();
  for (const record of records) {
    const state = `${stateOf(record) as string}: `;
    // Three samples for a state are enough. This is tested before `actionsOn`, which spares
    // opening a page for each further record. The colon in the key keeps a state from matching a
    // longer one that starts alike.
    if ([...samples.keys()].filter((key) => key.startsWith(state)).length > 2) continue;
    const actions = await actionsOn(of, record);
    samples.set(state + actions.map(({ what }) => what).join(), { record, actions });
  }
  return [...samples.values()];
}

/** The form for cows has no definition. */
const cows = {
  of: treatments,
  removal: removeTreatment,
  fieldNames: Object.keys(draftOf(new AnimalTreatment(1))),
  async save(treatment: AnimalTreatment, answer: object) {
    const draft = { ...draftOf(treatment), ...answer };
    const saving = app.get(TreatmentFormService).saveChanges(treatment, draft, cardOf(treatment));
    // A refused save ends up among the alerts, so the test skips it just as it does when a page
    // refuses.
    await saving.catch((failure: unknown) => app.alerts.push(failure));
  },
};

interface Form {
  readonly of: Screens;
  readonly removal?: RecordAction<AnyRecord>;
  readonly fieldNames: readonly string[];
  save(shown: AnyRecord, answer: object): Promise<unknown>;
}

async function allForms(): Promise<Form[]> {
  const defined = (await formDefinitions(app)).map((form) => ({
    ...form,
    save(shown: AnyRecord, answer: object) {
      const draft = app.openForm(form, shown);
      draft.answer(answer as never);
      return draft.save();
    },
  }));
  // Has no fields, so only the buttons of its page are tried and its `save` is never called.
  const plan = { of: fepActions, fieldNames: [], save: async () => undefined };
  return [...defined, cows, plan] as unknown as Form[];
}

it('what others have changed since a page was opened is merged alike, whether it came before the save or after', async () => {
  const forms = await allForms();
  const load = async ({ of }: Form) => {
    // These are loaded under a name of their own. Animal treatments are taken out, since `cows`
    // handles them.
    const isSick = of === (sickAndDiseased as unknown);
    const records: AnyRecord[] = await app.get(FarmService).load(isSick ? 'sickAndDiseased' : of.listName);
    return isSick ? records.filter((record) => !isAnimalTreatment(record as AnimalTreatment)) : records;
  };
  const known = await Promise.all(forms.map(load));
  // Comes after the loading above. From here on, saves stay on the device and nothing is sent that
  // could alter the records.
  app.server.offline = true;
  const differing: string[] = [];
  let pairs = 0;
  for (const [index, form] of forms.entries()) {
    const { of, fieldNames, removal } = form;
    for (const { record, actions } of await samplesOf(of, known[index])) {
      const answers = fieldNames.flatMap((field) =>
        otherAnswers(record, field, known[index]).map((answer) => ({
          what: `another ${field}`,
          save: (shown: AnyRecord) => form.save(shown, { [field]: structuredClone(answer) }),
        })),
      );
      const removals = removal ? [{ what: 'a removal', save: running(removal) }] : [];
      const changes = [...answers, ...actions, ...removals];
      const news: AnyRecord[] = [];
      for (const theirs of changes) {
        const sent = await savedAfter(theirs, of, record);
        // Makes their change look like one that came from the server: stamped with the time,
        // without the marks of a local change.
        news.push({ ...sent, lastChanged: time, entered: undefined, updatedLocally: undefined });
      }
      // My change has to be later than theirs. The later time also gives my dose another id than
      // theirs.
      time += 60_000;
      for (const mine of changes) {
        // Mine is saved without knowing of theirs, and then merged below as if theirs had come
        // afterwards.
        const offline = await savedAfter(mine, of, record);
        // `news` has the order of `changes`, so this index also finds the name of their change.
        // Ten changes make up to a hundred pairs for one sample.
        for (const [index, theirs] of news.entries()) {
          const merged = merge(theirs, offline, kindOf(of.listName).mergeRules);
          // The page still passes the old `record`, while `theirs` is what lies in the store.
          const saved = await savedAfter(mine, of, record, theirs);
          // Otherwise the page has said why it can't be saved.
          if (app.alerts.length) continue;
          pairs++;
          if (comparable(saved) !== comparable(merged))
            differing.push(`${of.listName}, ${stateOf(record)}: ${mine.what} after ${changes[index].what}`);
        }
      }
    }
  }
  // Differences are collected first, so a failure lists all of them and not just the first.
  expect(differing).toEqual([]);
  // Keeps the test from passing with few or no pairs, for instance if the saves were refused.
  expect(pairs).toBeGreaterThan(4000);
}, 180_000);
