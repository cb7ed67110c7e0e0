import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { AppVersionService } from '@/core/device/app-version.service';
import { type MhcCheck, type MhcCheckType, type MhcMonthData } from '@/records/mhc-month-data';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { LogonService } from '@/server/session/logon.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { FakeServer } from '@/testing/fake-server';
import { emptyDevice } from '@/testing/signed-in';

import { type ApiClient, signOn } from '../../../dev-server/api-client.ts';
import { createRecordServer } from '../../../dev-server/record-server.ts';
import { MhcService } from './mhc.service';

const channel = 'TORV_MHC_DATA';
const recordServer = createRecordServer();
let tane: ApiClient;
let mhcService: MhcService;
/** As it was when both phones had it. */
let month: MhcMonthData;

beforeEach(async () => {
  recordServer.startAfresh();
  await emptyDevice(new FakeServer(recordServer));
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('aroha', 'totara');
  tane = await signOn(recordServer, 'tane');
  mhcService = TestBed.inject(MhcService);
  month = (await mhcService.loadSeasonMonths())[0].monthData;
});

const find = ({ content }: MhcMonthData, wanted: MhcCheckType) =>
  content.checks.find(({ type }) => type === wanted)!;
const answer = (type: MhcCheckType, comments: string) =>
  ({ ...find(month, type), status: 'COMPLETE', comments }) as MhcCheck;
const save = (type: MhcCheckType, comments: string) =>
  mhcService.saveCheck({ check: answer(type, comments), seen: [month] });
const taneSaves = (...answers: MhcCheck[]) => {
  const aMinuteLater = Date.now() + 60_000;
  const checks = month.content.checks.map((check) => {
    const own = answers.find(({ type }) => type === check.type);
    return own ? { ...own, lastUpdatedUser: 504, lastUpdatedDate: aMinuteLater } : check;
  });
  return tane.save(channel, { ...month, lastUpdatedDate: aMinuteLater, content: { checks } });
};
const refresh = () => TestBed.inject(RefreshService).refresh();
const onServer = () =>
  (recordServer.records(channel, month.mhcRecordPK.farmID) as unknown as MhcMonthData[]).find(
    ({ mhcRecordPK }) => mhcRecordPK.date === month.mhcRecordPK.date,
  )!;
const everywhere = async () => [await mhcService.loadMhcMonthData(month), onServer()];

it('two people fill in one month before they hear of each other, and keep all that either has found', async () => {
  await save('TEST_BUCKET', 'hers');
  await save('FILTER', 'hers');
  await taneSaves(answer('MILKING_AREA', 'his'), answer('FILTER', 'his, and later'));
  await refresh();
  for (const found of await everywhere()) {
    expect(find(found, 'TEST_BUCKET')).toMatchObject({ comments: 'hers', lastUpdatedUser: 501 });
    expect(find(found, 'MILKING_AREA')).toMatchObject({ comments: 'his', lastUpdatedUser: 504 });
    expect(find(found, 'FILTER')).toMatchObject({ comments: 'his, and later' });
  }
  expect(await TestBed.inject(FarmService).hasQueuedChanges()).toBe(false);
});

it('a month that one marks as dried off stays so when the other goes on with its checks', async () => {
  await mhcService.saveDriedOff(month, true);
  await taneSaves(answer('MILKING_AREA', 'his'));
  await refresh();
  for (const found of await everywhere()) {
    expect(found.status).toBe('FARM_DRIED_OFF');
    expect(find(found, 'MILKING_AREA')).toMatchObject({ comments: 'his' });
  }
});

it('a month that was submitted is so again after a wrong tap that was taken back at once', async () => {
  month = await mhcService.saveDriedOff(month, false);
  // The page still shows the month as it was before the first tap.
  for (const isDriedOff of [true, false]) await mhcService.saveDriedOff(month, isDriedOff);
  for (const found of await everywhere()) expect(found.status).toBe('SUBMITTED_VIA_APP');
});

it('the latest answer stays on a phone whose clock was set back', async () => {
  await save('FILTER', 'first');
  vi.spyOn(TestBed.inject(Clock), 'time').mockReturnValue(Date.now() - 3_600_000);
  await save('FILTER', 'second');
  for (const found of await everywhere()) expect(find(found, 'FILTER')).toMatchObject({ comments: 'second' });
});

it('saves nothing and fails with nothing after its user has signed out', async () => {
  await TestBed.inject(UserSessionService).logout(true, null, false);
  await save('FILTER', 'too late');
  for (const found of await everywhere())
    expect(find(found, 'FILTER')).not.toMatchObject({ comments: 'too late' });
});
