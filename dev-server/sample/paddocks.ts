import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import type { SubjectSample } from './sample.ts';
import { personNamed } from './users.ts';

const paddocks: Record<number, [name: string, hectares?: number, covered?: number][]> = {
  10234: [
    ...['1', '2', '3', '4', '5', '6', '7', '8', '9', '10', '11', '12'].map(
      (number, index): [string, number] => [`Paddock ${number}`, 2.4 + (index % 5) * 0.3],
    ),
    ['River flat', 6.5, 80],
    ['Pump shed', 1.2],
    ['Night paddock'],
  ],
  10871: [
    ['Terrace 1', 3.1],
    ['Terrace 2', 3.4],
    ['Hill', 8],
  ],
  20518: [
    ['North', 4],
    ['East', 10, 50],
    ['Bridge', 2.5],
  ],
};

/** The run-off that grows feed and rests the herd. */
const supportLand = ['River flat', 'Hill'];

export function paddocksOfFarms({ day }: Calendar): SubjectSample {
  const records = Object.entries(paddocks).flatMap(([farm, some]) =>
    some.map(([name, blockArea, paddockCovered = 100]) => ({
      externalGUID: guidOf(`paddock ${farm} ${name}`),
      active: name !== 'Pump shed',
      farm: { id: null, idFarmLogical: Number(farm) },
      mayBeReferenced: true,
      name,
      blockArea,
      paddockCovered,
      farmAreaType: supportLand.includes(name) ? 'Support Land' : 'Dairy Farm Effective Area',
      lastUpdatedUser: personNamed('aroha').id,
      lastUpdatedDate: day(-200),
    })),
  );
  return { records: { TORV_PADDOCKS: records } };
}
