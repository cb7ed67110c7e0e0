/*
 * Holds the farms' paddocks and the notes on them, and supplies the identities by which other
 * records refer to a paddock. An identity is worked out from farm and name alone, so paddocks,
 * notes and application lines agree without sharing any objects. The lookup throws for a name the
 * table doesn't have, which shows a misspelt row as soon as its records are built.
 */
import type { PaddockInApplication } from '../../src/records/land/lines.ts';
import type { Paddock } from '../../src/records/paddock.ts';
import type { PaddockNote } from '../../src/records/paddock-note.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { landRecord } from './land.ts';
import type { SubjectSample } from './sample.ts';

type Row = [name: string, hectares?: number, covered?: number];

/**
 * Sizes repeat after five paddocks: 2.4, 2.7, 3, 3.3 and 3.6 hectares.
 */
const numberedPaddocks = (count: number) =>
  Array.from({ length: count }, (_, index): Row => [`Paddock ${index + 1}`, (24 + (index % 5) * 3) / 10]);

/** The herds of the largest farms go round these, that of Totara Flat round the first twelve. */
export const fortyPaddocks = numberedPaddocks(40).map(([name]) => name);
/**
 * Farm 10234 has no numbered paddocks beyond these, so rows for it must keep to them.
 */
export const numbered = fortyPaddocks.slice(0, 12);

const paddocks: Record<number, Row[]> = {
  10234: [
    ...numberedPaddocks(12),
    ['River flat', 6.5, 80],
    ['Pump shed', 1.2],
    ['Night paddock'],
    // Nothing was ever done here.
    ['House paddock', 0.4],
  ],
  10871: [['Terrace 1', 3.1], ['Terrace 2', 3.4], ['Hill', 8], ['Gully']],
  20518: [
    ['North', 4],
    ['East', 10, 50],
    ['Bridge', 2.5],
  ],
  30077: numberedPaddocks(40),
  30078: numberedPaddocks(40),
};

/** The run-off that grows feed and rests the herd. */
const supportLand = ['River flat', 'Hill'];
/**
 * Matched by name on all farms. Such a paddock keeps its record, with active set to false, and
 * older applications can still refer to it.
 */
const removed = ['Pump shed'];

export type Note = [farm: number, paddock: string, day: number, text: string];

const notes: Note[] = [
  [10234, 'Paddock 3', 0, 'Trough leaks at the gate. Float ordered.'],
  [10234, 'Paddock 3', -48, 'Pugged along the race, keep the heifers off until it dries.'],
  [10234, 'River flat', -130, 'Flooded to the second fence.\nSilt on about a third of it.'],
  [20518, 'East', -12, 'Re-fenced the drain.'],
];

export function paddocksOfFarms(calendar: Calendar): SubjectSample {
  const records = Object.entries(paddocks).flatMap(([id, some]) =>
    some.map(([name, blockArea, paddockCovered = 100]) => {
      const farm = Number(id);
      // The spread has to come first: landRecord brings an identity and an active flag of its own,
      // and both are replaced here. With landRecord's identity, notes and lines would point to no
      // paddock.
      return {
        ...landRecord(calendar, farm, `paddock ${name}`, -200),
        externalGUID: paddockNamed(farm, name),
        id: null,
        active: !removed.includes(name),
        mayBeReferenced: true,
        name,
        blockArea,
        paddockCovered,
        farmAreaType: supportLand.includes(name) ? 'Support Land' : 'Dairy Farm Effective Area',
      } satisfies Paddock;
    }),
  );
  return { records: { TORV_PADDOCKS: records, TORV_PADDOCK_NOTES: noted(calendar, notes) } };
}

export function noted(calendar: Calendar, rows: Note[]) {
  return rows.map(([farm, name, day, text]) => {
    // Identity comes from farm, paddock and day, so two notes on one paddock need different days.
    const note = landRecord(calendar, farm, `note on ${name} ${day}`, day);
    const reference = { externalGUID: guidOf(`${note.externalGUID} of`), active: true };
    return {
      ...note,
      paddock: { ...reference, paddockExternalGUID: paddockNamed(farm, name) },
      date: calendar.day(day),
      notes: text,
    } satisfies PaddockNote;
  });
}

/** The identity of a farm's paddock. */
export function paddockNamed(farm: number, name: string): string {
  // An unknown farm throws here as well, since the optional chaining yields undefined.
  if (!paddocks[farm]?.some(([known]) => known === name)) {
    throw new Error(`Farm ${farm} has no paddock ${name}`);
  }
  return guidOf(`paddock ${farm} ${name}`);
}

/** The paddocks of a record, covered as they usually are. "not Hill" was taken back. */
export function paddockLines(farm: number, record: string, names: readonly string[]) {
  // 'not Paddock 3' gives an inactive line for Paddock 3 whose paddockCovered is null.
  return names.map((text) => {
    const active = !text.startsWith('not ');
    const name = text.replace(/^not /, '');
    // River flat on farm 10234 yields 80; a row without a third value yields 100. An unknown name
    // passes with 100 here and is stopped by paddockNamed below, but the farm itself must be in
    // the table.
    const [, , covered = 100] = paddocks[farm].find(([known]) => known === name) ?? [];
    return {
      externalGUID: guidOf(`${record} on ${name}`),
      active,
      paddockExternalGUID: paddockNamed(farm, name),
      paddockCovered: active ? covered : null,
    } satisfies PaddockInApplication;
  });
}
