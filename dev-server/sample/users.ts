/*
 * Holds the people who can try to sign in, and finds the one that a record should name. The same
 * table serves both ends: the server begins with these users, and the subjects of the sample ask
 * for a person by user name or by farm. Both lookups throw rather than return nothing, so a wrong
 * name or farm shows up while the sample is made.
 */
import type { User } from './sample.ts';

/**
 * The order counts where users share a farm, because personOn takes the last one that fits.
 */
export const users: User[] = [
  {
    id: 501,
    userName: 'aroha',
    password: 'totara',
    name: 'Aroha Winstanley',
    firstName: 'Aroha',
    farms: [10234, 10871, 11406, 12950, 13377, 14612],
    note: 'six farms, one with something in every list',
  },
  {
    id: 502,
    userName: 'sam',
    password: 'willow',
    name: 'Samuel Oakden',
    firstName: 'Samuel',
    preferredName: 'Sam',
    farms: [20518],
    note: 'one farm',
  },
  {
    id: 503,
    userName: 'mere',
    password: 'acre',
    name: 'Mere Tapsell-Ward',
    firstName: 'Mere',
    farms: [30077],
    note: 'one farm with everything of three years, 5,000 treatments among it',
  },
  {
    id: 505,
    userName: 'hemi',
    password: 'ages',
    name: 'Hemi Tapsell-Ward',
    firstName: 'Hemi',
    farms: [30078],
    note: 'one farm with everything of nine years',
  },
  {
    id: 504,
    userName: 'tane',
    password: 'gumboot',
    name: 'Tāne Marlow',
    firstName: 'Tāne',
    farms: [10234],
    note: 'works on a farm of Aroha’s',
  },
  {
    id: 511,
    userName: 'nina',
    password: 'later',
    name: 'Nina Hartwell',
    firstName: 'Nina',
    farms: [20518],
    refusal: 'LOGIN_FAILED_NOT_ACTIVATED',
    note: 'refused: the account is not activated',
  },
  {
    id: 512,
    userName: 'otto',
    password: 'gate',
    name: 'Otto Brandreth',
    firstName: 'Otto',
    farms: [20518],
    refusal: 'LOGIN_FAILED_ACCESS_DENIED',
    note: 'refused: no access',
  },
  {
    id: 513,
    userName: 'piri',
    password: 'none',
    name: 'Piri Lockhart',
    firstName: 'Piri',
    farms: [],
    note: 'refused: no farm',
  },
];

/** Who did it, as records tell. */
export function personNamed(userName: string): User {
  const user = users.find((one) => one.userName === userName);
  if (!user) throw new Error(`The sample has no user ${userName}`);
  return user;
}

/** Who does the daily work on a farm. */
export function personOn(farm: number): User {
  // Farm 10234 belongs to users 501 and 504, and 504 is taken. On 20518 the two refused users come
  // later in the table, but are passed over for 502.
  const user = users.findLast((one) => !one.refusal && one.farms.includes(farm));
  if (!user) throw new Error(`Nobody in the sample works on farm ${farm}`);
  return user;
}
