/*
 * Plays one person who edits October's extended milk cooling check while the server's answers may
 * get lost, and expects that what they saw last is what stays. Each test starts from a fresh
 * server and a new logon. The variable month carries the state from step to step: save stores a
 * check built on it and then loads it again, so the next change has to start from the check found
 * in month. At the end mustStay compares the device and the server with the last check.
 */
import { TestBed } from '@angular/core/testing';

import { AppVersionService } from '@/core/device/app-version.service';
import { type ExtendedMilkCoolingCheck, type MhcMonthData } from '@/records/mhc-month-data';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { NetworkService } from '@/server/network/network.service';
import { LogonService } from '@/server/session/logon.service';
import { FakeServer } from '@/testing/fake-server';
import { emptyDevice } from '@/testing/signed-in';

import { createRecordServer } from '../../../dev-server/record-server.ts';
import { Chance } from '../../../dev-server/sample/chance.ts';
import { withAnotherVat, withDuration, withMilking, withoutLastVat } from './extended-milk-cooling';
import { MhcService } from './mhc.service';

type Check = ExtendedMilkCoolingCheck;

const recordServer = createRecordServer();
let line: FakeServer;
let mhcService: MhcService;
let month: MhcMonthData;

beforeEach(async () => {
  recordServer.startAfresh();
  line = new FakeServer(recordServer);
  await emptyDevice(line);
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('aroha', 'totara');
  mhcService = TestBed.inject(MhcService);
  const months = await mhcService.loadSeasonMonths();
  month = months.find(({ name }) => name === 'October')!.monthData;
});

/**
 * The cast rests on the search by type alone; a month without such a check would give undefined.
 */
const find = ({ content }: MhcMonthData) =>
  content.checks.find(({ type }) => type === 'EXTENDED_MILK_COOLING') as Check;
/** Without empty fields, nor the duration that is chosen from the start. */
const answersOf = ({ milkingTime, status, vats }: Check) =>
  JSON.parse(
    JSON.stringify({ milkingTime, status, vats }, (_, value) => (value === '<4hr' ? '' : value) || undefined),
  ) as object;

/** The server's answer may get lost. */
async function save(check: Check, isLost: boolean) {
  // Has to be set before saveCheck, so that a post made during that call already meets the
  // trouble.
  if (isLost) line.trouble('/v2/Feed/Post', 'answer lost');
  await mhcService.saveCheck({ check, seen: [month] });
  month = await mhcService.loadMhcMonthData(month);
}

async function mustStay(check: Check) {
  // Two rounds, so that an older answer that comes back with the second refresh would show as
  // well.
  for (let time = 0; time < 2; time++) {
    await TestBed.inject(NetworkService).isOfflineNow();
    await TestBed.inject(RefreshService).refresh();
  }
  expect(await TestBed.inject(FarmService).hasQueuedChanges()).toBe(false);
  const { date, farmID } = month.mhcRecordPK;
  const months = recordServer.records('TORV_MHC_DATA', farmID) as unknown as MhcMonthData[];
  // The date picks the month that was edited among the farm's records.
  const sent = months.find(({ mhcRecordPK }) => mhcRecordPK.date === date)!;
  for (const left of [await mhcService.loadMhcMonthData(month), sent])
    expect(answersOf(find(left))).toEqual(answersOf(check));
}

const done = { startTime: 1, endTime: 2, lastCupsOffTemp: '9', lastReadingTemp: '5' };
/**
 * Vats count from 1, and a vat needs both milkings before the check can be COMPLETE.
 */
const withVatDone = (check: Check, vat: number) =>
  withMilking(withMilking(check, vat, 'milking1', done), vat, 'milking2', done);

describe.each([
  ['arrive', false],
  ['get lost', true],
])('if the server’s answers %s', (_how, isLost) => {
  it.each<[string, (check: Check) => Check, vats: number, Check['status']]>([
    ['a vat that was removed is gone, and the other is left', withoutLastVat, 1, 'COMPLETE'],
    ['a vat that was added is there, and the check is incomplete', withAnotherVat, 3, 'INCOMPLETE'],
  ])('%s', async (_what, change, vats, status) => {
    // Cut to one vat first, so that the counts are certain: with the second added there are two,
    // and the change then leaves 1 or makes 3.
    const oneVat = { ...find(month), vats: find(month).vats.slice(0, 1) };
    await save(withVatDone(withAnotherVat(withVatDone(oneVat, 1)), 2), isLost);
    const changed = change(find(month));
    expect(changed).toMatchObject({ status, vats: { length: vats } });
    await save(changed, isLost);
    await mustStay(changed);
  });
});

/** What somebody may do next. */
function changed(check: Check, chance: Chance): Check {
  const { length } = check.vats;
  const enter = () => {
    const readings = ['startTime', 'endTime', 'milkInVatTemp', 'lastCupsOffTemp', 'lastReadingTemp'] as const;
    const reading = chance.oneOf(readings);
    const value = reading.endsWith('Time') ? chance.between(1, 9) : chance.oneOf(['', '4', '5', '6']);
    const milking = chance.oneOf(['milking1', 'milking2'] as const);
    return withMilking(check, chance.between(1, length), milking, { [reading]: value });
  };
  // Adding does nothing at three vats and removing does nothing at one, so a check that starts
  // within one to three vats stays there.
  const ways = [
    () => (length < 3 ? withAnotherVat(check) : check),
    () => (length > 1 ? withoutLastVat(check) : check),
    () => withDuration(check, chance.oneOf(['<4hr', '>4hr'])),
  ];
  // Readings take four of the seven places, so that vats come and go less often than values are
  // entered.
  return chance.oneOf([enter, enter, enter, enter, ...ways])();
}

it.each(Array.from({ length: 12 }, (_, seed) => seed))(
  'what was seen last stays, whatever was entered and lost before (%i)',
  async (seed) => {
    const chance = new Chance(`line ${seed}`);
    let check = find(month);
    for (let round = 0; round < 20; round++) {
      // One save may hold up to three changes, such as a vat that is added and removed again
      // before anything is stored.
      for (let count = chance.between(1, 3); count; count--) check = changed(check, chance);
      await save(check, chance.oneOf([true, false]));
      expect(answersOf(find(month))).toEqual(answersOf(check));
      if (chance.oneOf([true, false])) await TestBed.inject(RefreshService).refresh();
    }
    await mustStay(check);
  },
);
