import { TestBed } from '@angular/core/testing';

import { type FepAction } from '@/records/fep-action';
import { kindOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { RecordStore } from '@/server/farm-data/record-store';
import { AnsweredApp } from '@/testing/answered-app';
import { farmTime } from '@/testing/farm-time';
import { readTab } from '@/testing/record-tabs';
import { halfDay, nowIs } from '@/testing/treatments';

import { fepActionDescription, fepActionMilestones } from './fep-action-page';
import { completeAction, reopenAction } from './fep-action-status';
import { fepActionTabs } from './fep-action-tabs';

const now = nowIs('5 Jun 16:30');
const day = (text: string) => farmTime(`2024-${text}`);

/** A recommendation, unless it serves a practice. */
const planned = (actionName: string, target?: string, but: Partial<FepAction> = {}): FepAction =>
  ({
    externalGUID: actionName,
    active: true,
    farm: { idFarmLogical: 100 },
    actionName,
    sourceStatus: 'Open',
    targetCompletionDate: target && day(target),
    createdDate: day('01-02'),
    ...but,
  }) as FepAction;
const completed = (name: string, target?: string, end?: string, completedBy?: string) =>
  planned(name, target, {
    sourceStatus: 'Completed',
    completionDate: end ? day(end) : null,
    completedBy,
  } as object);
const practice = { goodFarmingPracticeDescription: 'Stock are kept out of waterways' };

describe('The list of plan actions', () => {
  const read = (...actions: FepAction[]) => fepActionTabs(actions, now).map(readTab);

  it('begins with what is late or due, and ends with what has no date', () => {
    const [todo, done] = read(
      planned('Sow plantain', '', { riskRating: 'None' }),
      planned('Test the soil', '06-05 12:00', { ...practice, riskRating: 'HIGH' }),
      planned('fence stream', '06-05', { ...practice, riskRating: 'Unheard of' }),
      planned('Fénce drain', '06-05', { ...practice, sourceStatus: 'In Progress' }),
      planned('Plant flax', '04-30', { sourceStatus: 'Not Started' }),
      planned('Ask the council', '04-30', { sourceStatus: '' }),
      planned('Survey the creek', '06-06', { ...practice, sourceStatus: 'Waiting' }),
      completed('Mend the pump'),
      completed('Cover the bin', '', '06-01'),
      completed('Lay a culvert', '', '06-04'),
    );
    expect(todo).toEqual([
      5,
      'Today',
      'Actions (To achieve GFP)',
      'Fénce drain | Priority Not Set Target Date Wed 5 Jun 2024',
      'fence stream | Target Date Wed 5 Jun 2024',
      'Test the soil | Priority HIGH Target Date Wed 5 Jun 2024',
      'Recommendations',
      'Ask the council | Priority Not Set Target Date Tue 30 Apr 2024',
      'Plant flax | Priority Not Set Target Date Tue 30 Apr 2024',
      'Upcoming',
      'Actions (To achieve GFP)',
      'Survey the creek | Priority Not Set Target Date Thu 6 Jun 2024',
      'Recommendations',
      'Sow plantain | Priority Not Set Target Date Not Set',
    ]);
    expect(done).toEqual([
      0,
      undefined,
      'Lay a culvert | Priority Not Set Completed Tue 4 Jun 2024',
      'Cover the bin | Priority Not Set Completed Sat 1 Jun 2024',
      'Mend the pump | Priority Not Set Completed',
    ]);
  });

  it('says what will stand there when nothing is left to do', () => {
    const [todo] = fepActionTabs([completed('Mend the pump')], now);
    expect(todo.sections.map(({ orElse }) => orElse)).toEqual([expect.stringContaining('will show here')]);
  });
});

it.each<[FepAction, string[]]>([
  [planned('In time', '06-05'), ['Created', 'Target Date: Wednesday 5 Jun 2024']],
  [
    completed('Early', '06-05', '06-04', 'Sam'),
    ['Created', 'Completed: Tuesday 4 Jun 2024, Completed By Sam', 'Target Date: Wednesday 5 Jun 2024'],
  ],
  [
    completed('On the day', '06-05', '06-05'),
    ['Created', 'Target Date: Wednesday 5 Jun 2024', 'Completed: Wednesday 5 Jun 2024'],
  ],
  [
    completed('On the day, at noon', '06-05 12:00', '06-05'),
    ['Created', 'Target Date: Wednesday 5 Jun 2024', 'Completed: Wednesday 5 Jun 2024'],
  ],
  [
    completed('Some day', '', '06-05'),
    ['Created', 'Completed: Wednesday 5 Jun 2024', 'Target Date: No Target Date Set'],
  ],
  [
    completed('Long ago'),
    ['Created', 'Target Date: No Target Date Set', 'Completed: No Completion Date Set'],
  ],
])('tells what happened in its order: $actionName', (action, [created, ...later]) => {
  const milestones = fepActionMilestones(action).map(({ title, lines }) => `${title}: ${lines.join(', ')}`);
  expect(milestones).toEqual([`${created}: Tuesday 2 Jan 2024`, ...later]);
});

it('shows a description in its lines, with links, and nothing that could run', () => {
  const description =
    'Keep <b>cows</b> out &amp; leave < 3 m:\nwww.example.com/fencing<img src=x onerror=alert(1)>';
  expect(fepActionDescription(planned('Fence drain', '', { description })).runs).toEqual([
    { text: 'Keep ' },
    { text: 'cows', bold: true },
    { text: ' out & leave < 3 m:' },
    { text: '\n' },
    { text: 'www.example.com/fencing', link: 'https://www.example.com/fencing' },
  ]);
});

describe('The status of a plan action', () => {
  const answer = { completionDate: halfDay('4 Jun AM'), completedBy: 'Sam' };
  let app: AnsweredApp;

  /** The oldest have no identity but their place. */
  const download = async (...actions: FepAction[]) => {
    const received = Object.fromEntries(
      actions.map((action, index) => [action.externalGUID ?? index, action]),
    );
    const kind = kindOf('fepActions');
    await TestBed.inject(RecordStore).storeDownload(kind, 100, received, 'FULL', 0);
    return load();
  };
  const load = () => TestBed.inject(FarmService).load('fepActions');
  const statuses = async () => (await load()).map(({ sourceStatus }) => sourceStatus);

  beforeEach(async () => {
    app = await AnsweredApp.open(now);
  });

  it('changes offline too, and reaches the server later', async () => {
    const [action] = await download(planned('Fence drain'));
    app.server.offline = true;
    app.yes(answer);
    await app.run(completeAction, action);
    expect(await load()).toMatchObject([{ sourceStatus: 'Completed', ...answer, lastUpdatedUser: 7 }]);
    expect(app.news).toEqual([]);

    app.server.offline = false;
    await TestBed.inject(FarmService).submitQueuedRecords();
    const [{ payloads }] = app.server.requestsTo('/v2/Feed/Post') as { payloads: object[] }[];
    expect(payloads).toMatchObject([
      { method: { name: 'upsertFepAction', object: { ...answer, actionName: 'Fence drain' } } },
    ]);
  });

  it('changes of the one that was meant, where none has an identity', async () => {
    const nameless = { externalGUID: undefined };
    const [, second] = await download(
      planned('Fence drain', '', nameless),
      planned('Plant flax', '', nameless),
    );
    app.yes(answer);
    const [saved] = (await app.run(completeAction, second))!;
    expect(await statuses()).toEqual(['Open', 'Completed']);

    app.yes();
    await app.run(
      reopenAction(() => ''),
      saved,
    );
    expect(await load()).toMatchObject([
      {},
      { sourceStatus: 'Open', completionDate: null, completedBy: null },
    ]);
  });

  it('stays as it was when the server refuses the change', async () => {
    const [action] = await download(planned('Fence drain'));
    app.refuse();
    app.yes(answer);
    await app.run(completeAction, action);
    expect([await statuses(), app.news]).toEqual([['Open'], ['alert']]);
  });

  it.each([
    ['Aroha', 'This action has already been completed by Aroha. Are you sure you wish to re-open it?'],
    ['', 'This action has already been completed. Are you sure you wish to re-open it?'],
  ])('names who saved it last before it is opened again: "%s"', async (name, question) => {
    const [action] = await download({ ...completed('Fence drain'), lastUpdatedUser: 3 });
    await app.run(
      reopenAction((id) => (id === 3 ? name : 'somebody else')),
      action,
    );
    expect(app.asked[0].params.modalMessage).toBe(question);
    expect(app.counted).toEqual(['FepActionReopenStarted', 'FepActionReopenCancel']);
    expect(await statuses()).toEqual(['Completed']);
  });
});
