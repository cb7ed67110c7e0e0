import { asNew } from '@/records/merge/edit';
import { FarmService } from '@/server/farm-data/farm.service';

import { Chance } from '../../../dev-server/sample/chance.ts';
import { type Fault } from '../seeds';
import { type Device } from './device';
import { type Kind, kinds, commonFields, findings, treatments } from './kinds';
import { type Mishap } from './connection';
import { people, type Person } from './backend';
import { type EditableField } from './record-log';

import { World } from './world';

/** One event on a phone, and the steps that run before the next event. */
export interface HistoryEvent {
  readonly what: EventName;
  readonly phone: number;
  /** Selects one of the possibilities, such as the record that is edited. */
  readonly pick: number;
  readonly steps: readonly number[];
  /** In seconds. During these, each step takes a realistic time. */
  readonly wait?: number;
}

type Do = (world: World, phone: Device, pick: number) => Promise<void> | void;
type EventName = keyof typeof events;

const mishaps: Mishap[] = [
  'all refused',
  'records refused',
  'last refused',
  'answer lost',
  'silent',
  'late',
  'slow',
  'fault',
  'said too little',
];
const hour = 3_600_000;

const events = {
  create: (world, phone, pick) => world.begin(create(world, phone, oneOf(kinds, pick))),
  edit: (world, phone, pick) => world.begin(edit(world, phone, oneOf(kinds, pick), pick)),
  enter: (world, phone, pick) => world.begin(edit(world, phone, oneOf(kinds, pick), pick, 'enter')),
  remove: (world, phone, pick) => world.begin(edit(world, phone, oneOf(kinds, pick), pick, 'remove')),
  'edit several': (world, phone, pick) =>
    world.begin(edit(world, phone, treatments, pick, 'enter', 1 + (pick % 3))),
  treat: (world, phone, pick) => world.begin(edit(world, phone, findings, pick, 'enter')),
  refresh: (world, phone) => world.begin(world.refresh(phone)),
  download: (world, phone) => world.begin(world.download(phone)),
  'change farm': (world, phone, pick) =>
    world.begin(phone.get(FarmService).selectFarmById(oneOf(people.kim, pick))),
  'sign out': (world, phone) => world.signOut(phone),
  'hand over': (world, phone, pick) =>
    world.begin(
      world.handOver(phone, oneOf<Person>(['kim', 'ash'], pick), oneOf([phone, phone.connection], pick >> 1)),
    ),
  kill: (world, phone) => restart(world, phone),
  'clear the database': (world, phone) => restart(world, phone, true),
  'lose connection': (_, { connection }) => void (connection.broken = true),
  'find connection': (_, { connection }) => connection.mend(),
  'find a poor line': (_, { connection }) => {
    connection.mend();
    connection.poor = true;
  },
  'meet a mishap': (_, { connection }, pick) => void connection.mishaps.push(oneOf(mishaps, pick)),
  'hear from the office': (world, _, pick) => world.changePlanAction(oneOf(people.kim, pick)),
  'end the session': ({ backend }, { person }) => person && backend.endSessions(person),
  'gain or lose farms': ({ backend }, _, pick) =>
    backend.changeFarms('kim', oneOf([[100], [200], people.kim], pick)),
  'fill the phone': (_, phone, pick) => void (phone.room = oneOf([0, 100, 200], pick)),
  'make room': (_, phone) => void (phone.room = Infinity),
  'set the clock': (_, phone, pick) => void (phone.ahead = oneOf([-24, -1, 0, 1], pick) * hour),
  'treat the whole herd': (world, phone) => world.begin(treatHerd(world, phone)),
  'pass some time': (world) => world.passTime(11),
  'lose the phone': (world, phone) => world.lose(phone),
  'look elsewhere': (world, _, pick) => void world.lookElsewhere(oneOf(kinds, pick)),
  'correct elsewhere': (world, _, pick) => {
    const kind = oneOf(kinds, pick);
    return world.correctElsewhere(kind, fieldOf(kind, pick), pick);
  },
  'keep only seconds': ({ backend }) => void (backend.keepsSeconds = true),
} satisfies Record<string, Do>;

/** These are part of every history, and more frequent than the others. */
const usual: EventName[] = [
  'create',
  'edit',
  'enter',
  'remove',
  'edit several',
  'treat',
  'refresh',
  'meet a mishap',
];

const aDay: EventName[] = [
  ...(['edit', 'edit', 'edit', 'enter', 'refresh'] as const),
  ...(['lose connection', 'find connection', 'find a poor line'] as const),
];
const rareInADay: EventName[] = ['treat', 'keep only seconds', 'lose the phone'];

/** Seconds between two events: mostly none, so that much happens at once. */
const waits = [undefined, undefined, 1, 10, 60, 900];

/** The fewer kinds of things happen, and the fewer records they happen to, the more they get in each other's way. */
function randomHistory(seed: number, phones: number): HistoryEvent[] {
  const chance = new Chance(`history ${seed}`);
  if (chance.between(0, 1)) return randomDay(chance, phones);
  const rare = (Object.keys(events) as EventName[]).filter(() => chance.between(0, 3) === 0);
  const names = [...usual, ...rare, ...rare];
  const some = (count: number) => Array.from({ length: count }, () => chance.between(0, 1000));
  const picks = some(chance.between(1, 8));
  return Array.from({ length: chance.between(4, 30) }, () => ({
    what: chance.oneOf(names),
    phone: chance.between(0, phones - 1),
    pick: chance.oneOf(picks),
    steps: chance.between(0, 3) ? some(chance.between(0, 12)) : rush(chance.between(0, 40)),
    wait: chance.oneOf(waits),
  }));
}

/** For hours, all phones change the same record, online and offline; often another app has an old copy of it. */
function randomDay(chance: Chance, phones: number): HistoryEvent[] {
  const pick = chance.between(0, 1000);
  const names = [...aDay, ...rareInADay.filter(() => !chance.between(0, 3))];
  const begin = (what: EventName, phone = 0) => ({ what, phone, pick, steps: [], wait: 20 });
  const before = [begin('create'), begin('refresh', 1), begin('refresh', phones - 1)];
  if (chance.between(0, 1)) {
    before.push(begin('look elsewhere'));
    names.push('correct elsewhere', 'enter');
  }
  const day = Array.from({ length: chance.between(3, 12) }, () => ({
    what: chance.oneOf(names),
    phone: chance.between(0, phones - 1),
    // The same kind and record, but another field.
    pick: pick + 12 * chance.between(0, 5),
    steps: [],
    wait: chance.oneOf([5, 20, 120, 1200, 7200]),
  }));
  return [...before, ...day];
}

/** Steps that always run what began last. */
function rush(count: number): number[] {
  return Array.from({ length: count }, () => -1);
}

/** Plays a history. Returns the first fault; `undefined` if there is none. */
export async function play(history: readonly HistoryEvent[], log?: string[], phones = 2): Promise<unknown> {
  const world = new World(log, phones);
  try {
    for (const phone of world.phones) await world.start(phone);
    for (const phone of world.phones) world.succeed(world.signIn(phone, 'kim'));
    await world.scheduler.takeAll();
    for (const { what, phone, pick, steps, wait } of history) {
      log?.push(`${timeOf(world)} ${world.phones[phone].name}: ${what}`);
      if (world.phones[phone].isGone) continue;
      world.scheduler.pace = new Chance(`${what} ${pick}`);
      await (events[what] as Do)(world, world.phones[phone], pick);
      for (const step of steps) await world.scheduler.take(step);
      if (wait) await world.passTime(wait / 60);
      if (world.faults.length) break;
    }
    if (!world.faults.length) await world.calmDown();
  } finally {
    await world.end();
  }
  return world.faults[0];
}

const timeOf = ({ scheduler }: World) => new Date(scheduler.time).toISOString().slice(11, 23);

/** Plays the history of a seed. If it fails, cuts it down to the shortest one with the same fault. */
export async function findFault(seed: number, phones = 2): Promise<Fault | undefined> {
  const history = randomHistory(seed, phones);
  const fault = await play(history, undefined, phones);
  if (!fault) return undefined;
  const what = kindOf(fault);
  const shortest = await shorten(history, what, phones);
  const log: string[] = [];
  const left = await play(shortest, log, phones);
  for (let error = left; error instanceof Error; error = error.cause) log.push(error.stack!);
  return { what, story: `${messageOf(left)}\n${tell(shortest)}`, log: log.join('\n') };
}

const messageOf = (fault: unknown) => (fault instanceof Error ? fault.message : JSON.stringify(fault));

/** The fault's message without names and numbers. */
function kindOf(fault: unknown): string {
  return messageOf(fault)
    .replace(/\{.*\}/g, '…')
    .replace(/(\b(red|blue|green|kim|ash|old|record|feed:\S+|[\d,]+)\b[ ,]*)+/g, '… ');
}

/** Removes all events and steps that this fault doesn't need. */
async function shorten(
  history: readonly HistoryEvent[],
  what: string,
  phones: number,
): Promise<readonly HistoryEvent[]> {
  const fails = async (shorter: readonly HistoryEvent[]) => {
    const fault = await play(shorter, undefined, phones);
    return !!fault && kindOf(fault) === what;
  };
  let length: number;
  do {
    length = history.length;
    for (let size = Math.ceil(length / 2); size; size = size > 1 ? Math.ceil(size / 2) : 0) {
      for (let start = 0; start < history.length;) {
        const shorter = history.toSpliced(start, size);
        if (await fails(shorter)) history = shorter;
        else start += size;
      }
    }
    // Of some events, only the steps after them are needed.
    for (let index = 1; index < history.length;) {
      const [earlier, event] = history.slice(index - 1, index + 1);
      const wait = (earlier.wait ?? 0) + (event.wait ?? 0) || undefined;
      const joined = { ...earlier, steps: [...earlier.steps, ...event.steps], wait };
      const shorter = history.toSpliced(index - 1, 2, joined);
      if (await fails(shorter)) history = shorter;
      else index++;
    }
  } while (history.length < length);
  for (const [index, event] of history.entries()) {
    for (let count = 0; count < event.steps.length; count++) {
      const shorter = history.with(index, { ...event, steps: event.steps.slice(0, count) });
      if (!(await fails(shorter))) continue;
      history = shorter;
      break;
    }
  }
  return history;
}

/** As text that can be copied into a test. */
function tell(history: readonly HistoryEvent[]): string {
  return history.map((event) => `${JSON.stringify(event)},`).join('\n');
}

async function create(world: World, phone: Device, kind: Kind) {
  const farm = await world.currentFarm(phone);
  if (farm && kind.create) await world.save(phone, kind, [asNew(kind.create(farm.id, world.newName()))]);
}

/** Saves more records than one request takes. */
async function treatHerd(world: World, phone: Device) {
  const farm = await world.currentFarm(phone);
  if (!farm) return;
  const herd = Array.from({ length: 55 }, () => asNew(treatments.create!(farm.id, world.newName())));
  await world.save(phone, treatments, herd);
}

/** For how many seconds a form or question may be open: refreshes come meanwhile. */
const looks = [3, 10, 20, 200, 4000];

async function edit(
  world: World,
  phone: Device,
  kind: Kind,
  pick: number,
  how?: 'enter' | 'remove',
  count = 1,
) {
  const farm = await world.currentFarm(phone);
  const records = farm ? await kind.load(phone, farm.id) : [];
  const first = pick % (records.length || 1);
  const chosen = records
    .slice(first, first + count)
    .map((record) => ({ record: structuredClone(record), seen: [record] }));
  if (!chosen.length) return;
  await phone.look(oneOf(looks, pick));
  const entries = chosen.map(({ record }) => {
    if (how === 'remove') record.active = false;
    return how === 'enter' ? kind.enter?.(record, world.newName(), phone.clock.time()) : undefined;
  });
  const field = how ? undefined : fieldOf(kind, pick);
  await world.save(phone, kind, chosen, entries, field);
}

function fieldOf(kind: Kind, pick: number): EditableField {
  return oneOf([...commonFields, ...(kind.fields ?? [])], pick >> 2);
}

async function restart(world: World, phone: Device, clearDatabase = false) {
  await world.scheduler.settle();
  if (clearDatabase) world.clearDatabase(phone);
  else world.kill(phone);
  await world.start(phone);
  world.begin(world.refresh(phone));
}

function oneOf<T>(choices: readonly T[], pick: number): T {
  return choices[pick % choices.length];
}
