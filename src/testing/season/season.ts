import { Chance } from '../../../dev-server/sample/chance.ts';
import { createRecordServer } from '../../../dev-server/record-server.ts';
import { sampleAt } from '../../../dev-server/sample/whole-sample.ts';
import { type Fault } from '../seeds';
import { agreements } from './agreements';
import { ExpectedRecords } from './expected-records';
import { clockBack, clockForward, type Count, end, monthAt, say, timeIn } from './calendar';
import { ScreenChecks } from './screen-checks';
import { TestApp } from './test-app';
import { Worker } from './worker';

/** Plays a season up to the first fault. */
export function findFault(seed: number): Promise<Fault | undefined> {
  return playSeason(seed).then(
    () => undefined,
    ({ message, stack, actual }: Error & { actual?: unknown }) => {
      const [, what] = message.split(': ');
      return { what, story: `${message}\n${JSON.stringify(actual, null, 2)}`, log: stack };
    },
  );
}

/** Two people record a season on two phones. In every half-day, the agreements are checked on one of them. */
async function playSeason(seed: number) {
  const chance = new Chance(`season ${seed}`);
  let time = timeIn(0, 6);
  const clock = { time: () => time };
  const { records, ...sample } = sampleAt(time);
  const { TORV_PADDOCKS, TORV_FEP_ACTIONS } = records;
  const server = createRecordServer({
    clock,
    sample: { ...sample, records: { TORV_PADDOCKS, TORV_FEP_ACTIONS } },
  });
  const phones = [new TestApp('aroha', server, clock.time), new TestApp('tane', server, clock.time)];
  await phones[0].start('totara');
  await phones[1].start('gumboot');
  const expected = new ExpectedRecords(new Set(TORV_PADDOCKS.map(({ externalGUID }) => externalGUID)));
  const workers = phones.map((phone) => new Worker(phone, chance, expected));
  [workers[0].colleague, workers[1].colleague] = [workers[1], workers[0]];

  const lookAround = async (phone: TestApp, now: Count, sentences: string[]) => {
    const look = await ScreenChecks.at(phone, expected, now, chance);
    for (const sentence of sentences) {
      await named(sentence, agreements[sentence](look), () => look.story);
    }
    look.end();
  };

  const all = Object.keys(agreements);
  for (let now = 0; now < end; now++) {
    const hour = chance.between(0, 10);
    const looking = chance.oneOf(phones);
    const halfDay = async (worker: Worker) => {
      const { phone } = worker;
      // The phone is offline for some days.
      if (chance.between(1, 12) === 1) phone.server.offline = !phone.server.offline;
      if (await phone.wake()) expected.synced(phone);
      if (phone === looking)
        await lookAround(phone, now, isDecisive(now) ? all : all.filter(() => chance.between(1, 3) === 1));
      await worker.work(now);
      expect(phone.alerts, 'nothing is alerted').toEqual([]);
    };
    // What two people do within the same minute may go wrong.
    for (const [place, worker] of workers.entries()) {
      time = timeIn(now, hour + place, chance.between(0, 59));
      await named(`${say(now)}, on the phone of ${worker.phone.owner}`, halfDay(worker));
    }
  }

  for (const phone of phones) phone.server.offline = false;
  for (const phone of [...phones, ...phones, ...phones]) if (await phone.wake()) expected.synced(phone);
  for (const phone of phones) await named(`In the end, ${phone.owner}`, lookAround(phone, end - 1, all));
  for (const phone of phones) phone.end();
}

/** Adds to a failure when and where it happened, and how that came about. */
function named(where: string, work: Promise<void>, story = () => ''): Promise<void> {
  return work.catch((fault: Error) => {
    fault.message = `${where}: ${fault.message}\n${story()}`.trimEnd();
    throw fault;
  });
}

/** Around a change of the clocks, and when a month begins. */
function isDecisive(now: Count): boolean {
  const isNear = (change: Count) => Math.abs(now - change) < 6;
  return isNear(clockForward) || isNear(clockBack) || monthAt(now) !== monthAt(now - 2);
}
