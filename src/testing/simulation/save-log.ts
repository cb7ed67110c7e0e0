import { appConfig } from '@/core/configuration/app-config';
import { type AnyRecord } from '@/records/feed-object-base';

/** A record of the simulation: `said` tells one save of it from all others, on any device. */
export type SaidRecord = AnyRecord & { said?: string };

/** Something that was entered on a record and has to stay there: whether it still is. */
export type Entry = (record: SaidRecord) => boolean;

/** A question of a record that is answered anew. */
export interface Question {
  readonly field: string;
  /** It says how long milk or stock is kept out: the longer answer holds, unless it was seen and changed. */
  readonly isLonger?: boolean;
  /** No two saves ever give the same answer. */
  answer(count: number): unknown;
}

interface Answer extends Question {
  readonly given: unknown;
  /** What whoever gave it saw there. */
  readonly seen: unknown;
}

/** One save, as the person at the device knows it. */
export interface LoggedSave {
  readonly said: string;
  readonly device: string;
  /** The kind and the identity of the record. */
  readonly about: string;
  readonly started: number;
  readonly active: boolean;
  /** As it was saved. */
  readonly record: SaidRecord;
  readonly entry?: Entry;
  readonly answer?: Answer;
  /** When it was first stored, or on its way to the server. */
  settled?: number;
  /** The person has heard how it went, or the app was killed before. */
  ended?: 'heard' | 'killed';
  refused?: boolean;
  /** The device has stored it as this person left it. */
  kept?: boolean;
  /** The app has told the person that it is saved, or at least kept on the device. */
  told?: boolean;
  /** The phone has cleared its database since: the device may show nothing of it until the next download. */
  cleared?: boolean;
  /** A late request of another device has taken its place on the server. */
  overtaken?: boolean;
  /** The server's latest change that the device knew of when it kept this. */
  knew: number;
  /** When the server took its answer from this device, and when another version took its place after that. */
  taken?: number;
  replaced?: number;
  /** Nobody could know of its answer any more when the record was saved once more. */
  buried?: boolean;
  /** How often its answer was replaced without this version of the app: once, the phone puts it again. */
  corrected?: number;
  /** The server has had it. */
  arrived?: boolean;
  /** The device may not know that it has arrived. */
  unanswered?: boolean;
  /** Another device had given an answer to the same question only a moment before. */
  soon?: boolean;
}

/** Who saves within this time after somebody else may not have heard of it. */
const unaware = appConfig.requestTimeouts.feedListBeforePost + appConfig.requestTimeouts.feedPostQueue;

/** Remembers what the people were told, and finds out when it isn't so. */
export class SaveLog {
  private readonly everySaid = new Map<string, LoggedSave>();
  /** All saves of a record, by what they are about. */
  private readonly saves = new Map<string, LoggedSave[]>();
  /** When each record that a device has stored was last changed, by device and key. */
  private readonly stored = new Map<string, Map<string, number>>();

  constructor(private readonly now: () => number) {}

  says(device: string, about: string, record: SaidRecord, entry?: Entry, question?: Question): LoggedSave {
    const count = this.everySaid.size + 1;
    const said = `${device} ${count}`;
    record.said = said;
    const answer = question && answerOn(record, question, count);
    const active = record.active !== false;
    const save: LoggedSave = {
      said,
      device,
      about,
      active,
      record: structuredClone(record),
      entry,
      answer,
      started: this.now(),
      knew: 0,
    };
    this.everySaid.set(said, save);
    this.saves.set(about, [...this.savesOf(about), save]);
    return save;
  }

  private savesOf(about: string): readonly LoggedSave[] {
    return this.saves.get(about) ?? [];
  }

  /** The record has left the memory of its app. */
  settle({ said }: SaidRecord) {
    const save = this.everySaid.get(said ?? '');
    if (save) save.settled ??= this.now();
  }

  /** The device keeps these records of a kind and farm from now on. */
  keeps(device: string, parentKey: string, records: Record<string, SaidRecord>) {
    this.mustFollow(`${device} ${parentKey}`, records);
    for (const record of Object.values(records)) this.settle(record);
    for (const about of this.saves.keys()) {
      if (!about.startsWith(`${parentKey} `)) continue;
      const record = records[about.slice(parentKey.length + 1)];
      const told = this.toldBy(device, about).filter(({ cleared }) => record || !cleared);
      if (record || !this.removedBy(device, about)) this.compare(told, record, `${device} shows`);
      if (record) this.mustHaveEntries(about, record, device);
    }
    for (const { said, lastChanged } of Object.values(records)) {
      const save = this.everySaid.get(said ?? '');
      if (save?.device !== device) continue;
      save.kept = true;
      save.knew = Math.max(save.knew, lastChanged ?? 0);
    }
  }

  /** What the server has changed later stays, in whatever order its answers arrive. */
  private mustFollow(place: string, records: Record<string, SaidRecord>) {
    const before = this.stored.get(place);
    const after = new Map(
      Object.entries(records).map(([identity, record]) => [identity, record?.lastChanged ?? 0]),
    );
    this.stored.set(place, after);
    for (const [identity, is] of after) {
      const was = before?.get(identity) ?? 0;
      if (is < was) throw new Violation(`${place} ${identity} goes back from ${was} to ${is}`);
    }
  }

  /** After a download a device shows again all that it has told, also when it had lost its database. */
  mustShow(device: string, parentKey: string, records: Record<string, SaidRecord>) {
    for (const { said, about, told, ...save } of this.everySaid.values()) {
      if (save.device !== device || !told || !about.startsWith(`${parentKey} `)) continue;
      if (records[about.slice(parentKey.length + 1)] || this.removedBy(device, about)) continue;
      throw new Violation(`${device} doesn't show ${about} any more, of which ${said} was told`);
    }
  }

  private mustHaveEntries(about: string, record: SaidRecord, device?: string) {
    for (const save of this.savesOf(about)) {
      if ((device && save.device !== device) || !save.told || save.cleared) continue;
      if (save.entry && !save.entry(record)) {
        throw new Violation(`${device ?? 'the server'} has lost what ${save.said} entered on ${about}`);
      }
    }
  }

  loseAnswer({ said }: SaidRecord) {
    const save = this.everySaid.get(said ?? '');
    if (save) save.unanswered = true;
  }

  /** Nobody can hear of what is on a farm that they may not see at that moment. */
  hideFarms() {
    for (const save of this.everySaid.values()) save.buried = true;
  }

  /** By the server; the app may be killed before it says so. */
  refuse({ said }: SaidRecord) {
    const save = this.everySaid.get(said ?? '');
    if (save) save.refused = true;
  }

  /**
   * The server has a new version of a record. Two that crossed on their way replace each other unheard: then the first
   * one's device puts its answer again, unless the record is saved once more before it has looked.
   */
  take(device: string, record: SaidRecord, said = record.said) {
    const { about = '' } = this.everySaid.get(said ?? '') ?? {};
    const at = record.lastChanged!;
    const isElsewhere = device === 'office';
    for (const save of this.savesOf(about)) {
      const hasIt =
        save.entry?.(record) ?? (save.answer ? isGiven(save.answer, record) : save.said === record.said);
      if (save.device === device && hasIt) save.arrived = true;
    }
    const saves = this.savesOf(about).filter(({ answer }) => answer);
    for (const save of saves) {
      const { field } = save.answer!;
      const isTaken = isGiven(save.answer!, record);
      const isNew = isTaken && device === save.device && (save.replaced || !save.taken);
      const isSoonAfter = ({ taken = 0, ...other }: LoggedSave) =>
        other.device !== device && other.answer!.field === field && at - taken <= unaware;
      if (isNew) save.soon ??= saves.some(isSoonAfter);
      if (isNew) save.taken = at;
      if (isTaken) save.replaced = undefined;
      if (isTaken || !save.taken) continue;
      if (isElsewhere && !save.replaced) save.corrected = (save.corrected ?? 0) + 1;
      // By a date without milliseconds, it seems to come from a phone that had asked first.
      if (
        save.corrected === 2 ||
        (isElsewhere && at - save.taken > unaware && !(record.lastUpdatedDate! % 1000))
      )
        save.buried = true;
      save.replaced ??= at;
      const hasCrossed = save.replaced - save.taken <= unaware || !!save.corrected;
      const hasLooked = this.versionOn(save.device, about) >= save.replaced;
      if (hasCrossed && at - save.taken > unaware && !hasLooked) save.buried = true;
    }
  }

  /** When the version of a record that a device has was last changed on the server. */
  private versionOn(device: string, about: string): number {
    const [parentKey, ...identity] = about.split(' ');
    return this.stored.get(`${device} ${parentKey}`)?.get(identity.join(' ')) ?? 0;
  }

  /**
   * The server has taken an old version for a new one. Who knows better puts it right, and that may be another device:
   * until it does, the old one may be seen.
   */
  takeLate({ said }: SaidRecord) {
    const late = this.everySaid.get(said ?? '');
    const saves = this.savesOf(late?.about ?? '');
    if (saves.every(({ device }) => device === late?.device)) return;
    for (const save of saves) save.overtaken = true;
  }

  /** Nobody was told that what was on its way was not saved: it has to be there when the app opens again. */
  kills(device: string) {
    for (const save of this.everySaid.values()) {
      if (save.device !== device || save.ended) continue;
      save.ended = 'killed';
      save.told = save.kept || (!!save.settled && !save.refused);
    }
  }

  /** Only what the server has had can hold. */
  loses(device: string) {
    this.kills(device);
    for (const save of this.everySaid.values()) {
      if (save.device !== device) continue;
      if (!save.arrived) save.told = false;
      // What another one has taken the place of just now is gone as well.
      if (save.replaced && save.replaced - save.taken! <= unaware) save.buried = true;
    }
  }

  clears(device: string) {
    this.kills(device);
    for (const place of this.stored.keys()) if (place.startsWith(`${device} `)) this.stored.delete(place);
    for (const save of this.everySaid.values()) {
      if (save.device !== device) continue;
      save.cleared = true;
      // What the device itself had put on the latest copy may be gone.
      save.knew--;
      // The app may have been killed before the phone's own store had its copy.
      if (save.ended === 'killed') save.told = false;
    }
  }

  /** The server must hold what a person was told last, or what came from elsewhere later still. */
  mustHold(device: string, about: string, record: SaidRecord | undefined) {
    if (record || !this.removedBy(device, about)) {
      this.compare(this.toldBy(device, about), record, 'the server has');
    }
    if (!record) return;
    this.mustHaveEntries(about, record);
    this.mustHaveAnswers(about, record);
    if ('treatmentStartDate' in record) this.mustBeRemovedKnowingly(about, record);
  }

  /** Whoever removes a treatment must have known of its doses. */
  private mustBeRemovedKnowingly(about: string, { active }: SaidRecord) {
    if (active !== false) return;
    const saves = this.savesOf(about);
    const entries = saves.filter(({ entry, told, cleared }) => entry && told && !cleared);
    const removals = saves.filter((save) => !save.active);
    if (removals.some(({ record }) => entries.every(({ entry }) => entry!(record)))) return;
    throw new Violation(`the server has removed ${about}, but nobody has who knew of its doses`);
  }

  /** No answer comes back that somebody has replaced, and none goes that is longer and that nobody has replaced. */
  private mustHaveAnswers(about: string, record: object) {
    const saves = this.savesOf(about);
    const answers = saves.flatMap(({ answer }) => answer ?? []);
    const earlierThan = ({ field, seen }: Answer): unknown[] => {
      const earlier = answers.find((answer) => answer.field === field && answer.given === seen);
      return earlier ? [seen, ...earlierThan(earlier)] : [seen];
    };
    for (const {
      said,
      device,
      settled,
      told,
      cleared,
      overtaken,
      answer,
      buried,
      soon,
      replaced,
      corrected,
      record: own,
    } of saves) {
      if (!answer || !told || cleared || buried) continue;
      const { field, given, isLonger } = answer;
      const left = (record as Record<string, unknown>)[field];
      const last = answers.find((one) => one.field === field && one.given === left);
      const isReplaced = answers.some((one) => one.field === field && one.seen === given);
      // Also where a longer one had held, everywhere or on that phone, until somebody changed that.
      const seenThere = saves.flatMap((save) =>
        save.device === device && save.settled! > settled! && save.answer?.field === field
          ? save.answer.seen
          : [],
      );
      const seen = [...seenThere, ...(last ? earlierThan(last) : [])];
      const isMore = (one: unknown) => Number(one) > Number(given);
      const isSettled = isReplaced || seen.some(isMore);
      const isOutdone = isLonger && Number(given) > Number(left) && !isSettled;
      const earlier = earlierThan(answer);
      // A late request may bring back a longer one that was corrected, once another's has held in its place.
      const others = answers.filter((one) => one.field === field && !earlier.includes(one.given));
      const isOvertaken = overtaken && others.some((one) => isMore(one.given));
      // A longer one that had given way to one that was longer still comes back when that is shortened.
      const wasHidden = others.some((one) => Number(one.given) > Number(left));
      // So may a phone that has lost its database, and with it what had been corrected there.
      const isLost = saves.some(
        (save) => save.device === device && save.cleared && save.answer?.seen === left,
      );
      // Who gives a dose keeps milk out for as long as their phone says, or hears before it sends the dose.
      const isForDose = saves.some(
        (save) =>
          save.entry &&
          !save.entry(own) &&
          (isMore(left) || (save.record as Record<string, unknown>)[field] === left),
      );
      // What comes by way of an app that doesn't download first has to be corrected twice. It may bring back what was
      // changed more than once since it last looked.
      const isUnheard = saves.some((save) => save.device === 'office');
      const isFollowed = isReplaced || (replaced && !corrected);
      const isOld = isUnheard && (isFollowed || left !== answer.seen);
      // Whose phone doesn't know yet that a longer one has arrived puts it again.
      const isWaiting = saves.some((save) => save.unanswered && save.answer?.given === left);
      // Nor can a phone tell whether a longer one was known that was corrected at once, by this answer or an earlier one.
      const isSoon = soon || saves.some((save) => save.soon && earlier.includes(save.answer?.given));
      const isForgotten =
        isForDose ||
        isOld ||
        (isMore(left) && (isOvertaken || wasHidden || isWaiting || isLost || isUnheard || isSoon));
      if (!isOutdone && (isForgotten || !earlier.includes(left))) continue;
      throw new Violation(`the server has ${field} ${left} of ${about}, but ${said} has answered ${given}`);
    }
  }

  private compare(toldLast: readonly LoggedSave[], record: SaidRecord | undefined, where: string) {
    const left = this.everySaid.get(record?.said ?? '');
    for (const told of toldLast) {
      const own = left?.device === told.device;
      if (own && left.settled! >= told.started) continue;
      // A phone that has lost its database meets its own record like one from elsewhere.
      const fromElsewhere = !own || left.cleared || told.overtaken;
      if (record && fromElsewhere && (record.lastChanged ?? 0) > told.knew) continue;
      const found = record ? `${record.said}, changed at ${record.lastChanged},` : 'nothing';
      throw new Violation(
        `${where} ${found} of ${told.about}, but ${told.said} was told, which knew of ${told.knew}`,
      );
    }
  }

  /** What was removed before it was sent is never sent. */
  private removedBy(device: string, about: string): boolean {
    return this.savesOf(about).some((save) => save.device === device && save.kept && !save.active);
  }

  /** What a person was told last of a record; more than one when they did several things at once. */
  private toldBy(device: string, about: string): LoggedSave[] {
    const told = this.savesOf(about).filter((save) => save.told && save.device === device);
    return told.filter((save) => !told.some((later) => save.settled! < later.started));
  }
}

function isGiven({ field, given }: Answer, record: object): boolean {
  return (record as Record<string, unknown>)[field] === given;
}

function answerOn(record: SaidRecord, question: Question, count: number): Answer {
  const answers = record as Record<string, unknown>;
  const seen = answers[question.field];
  const given = question.answer(count);
  answers[question.field] = given;
  return { ...question, given, seen };
}

export class Violation extends Error {}
