/** The people who use the phones, and the farms that each may see. */
export const people = { kim: [100, 200], ash: [100] };

export type Person = keyof typeof people;
