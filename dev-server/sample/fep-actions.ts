/*
 * Turns one fixed table of plan actions into records for several farms. The table holds day
 * offsets instead of dates, and the calendar passed in makes dates of them, so the records move
 * along with the calendar. An inner function writes the rows for one farm; the result then joins
 * the full table for some farms with a short extract for another, all under one record kind.
 */
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { longKept } from './farms.ts';
import type { SubjectSample } from './sample.ts';
import { personOn } from './users.ts';

/** What a farm's plan asks for, and in how many days. Without a practice it is a recommendation. */
const actions: [name: string, status: string, target?: number, practice?: string, but?: ServerRecord][] = [
  [
    'Fence the stream through the River flat',
    'In Progress',
    -12,
    'Stock are kept out of waterways',
    {
      riskRating: 'Critical',
      description:
        'Two wires are enough where only cows graze.\nSee https://example.com/fencing for distances, or www.example.com/grants for help with the costs.',
    },
  ],
  [
    'Test the soil of all paddocks',
    'Open',
    0,
    'Fertiliser is used where it is needed',
    { riskRating: 'High' },
  ],
  ['Plant flax along the drain', 'Not Started', 0, undefined, { riskRating: 'Low' }],
  [
    'Line the effluent pond',
    'Not Started',
    45,
    'Effluent does not reach groundwater',
    {
      riskRating: 'Medium',
      description:
        'The clay has cracked along the northern bank since the dry summer, and the level falls by a hand a week although nothing is pumped.\nEmpty the pond in January, when the paddocks can take it. Scrape the bank, lay the liner in one piece, and anchor it in a trench half a metre deep.\nAsk for a drop test afterwards and keep its result with the plan: www.example.com/drop-test lists who can do one.',
    },
  ],
  [
    'Move the silage stack at least fifty metres away from the drain behind the calf shed, and catch what runs off it',
    'Open',
    120,
    'Leachate does not reach waterways',
    { riskRating: 'None' },
  ],
  ['Try plantain in one paddock', 'Open'],
  ['Write down who feeds out where', 'Open', undefined, 'Losses from feeding out are known'],
  [
    'Put a culvert under the main race',
    'Completed',
    -20,
    'Stock are kept out of waterways',
    { riskRating: 'High' },
  ],
  ['Cover the fertiliser bin', 'Completed', 30],
  ['Service the effluent pump', 'Completed', -200, 'Effluent is spread evenly', { completionDate: null }],
  ['Buy a second effluent pump', 'Cancelled', 10],
];

export function fepActions({ day }: Calendar): SubjectSample {
  // A row's place in the list it was passed in decides its identity: the second gets the farm's
  // number as its id, the others a GUID made from farm and action name. Two actions of the same
  // name on one farm would therefore share a GUID. A target of 0 is a real date, so only undefined
  // becomes null. The row's own extras are spread last and win: the serviced pump is completed,
  // yet its completionDate ends up null.
  const ofFarm = (farm: number, some: typeof actions) =>
    some.map(([actionName, sourceStatus, target, practice, but], place) => ({
      // The oldest plans came without identities.
      ...(place === 1 ? { id: farm } : { externalGUID: guidOf(`plan ${farm} ${actionName}`) }),
      active: true,
      farm: { id: null, idFarmLogical: farm },
      actionName,
      sourceStatus,
      targetCompletionDate: target === undefined ? null : day(target),
      goodFarmingPracticeDescription: practice,
      createdDate: day(-260),
      ...(sourceStatus === 'Completed' && { completionDate: day(-3), completedBy: personOn(farm).name }),
      lastUpdatedUser: personOn(farm).id,
      lastUpdatedDate: day(sourceStatus === 'Completed' ? -3 : -260),
      ...but,
    }));
  // Farm 20518 gets the rows at 2, 3 and 4: the flax, the pond and the silage stack. Counted
  // within that slice, the pond is second and takes the id 20518.
  return {
    records: {
      TORV_FEP_ACTIONS: [
        ...[10234, ...longKept.keys()].flatMap((farm) => ofFarm(farm, actions)),
        ...ofFarm(20518, actions.slice(2, 5)),
      ],
    },
  };
}
