import { hash, mix } from '../hash.ts';

/** Random numbers from a seed: they are the same each time, so a restarted server has the same records. */
export class Chance {
  private state: number;

  constructor(seed: string) {
    this.state = hash(seed);
  }

  /** At least 0, less than 1. */
  next(): number {
    this.state = (this.state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.state ^ (this.state >>> 15), this.state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  /** A whole number, both ends included. */
  between(least: number, most: number): number {
    return least + Math.floor(this.next() * (most - least + 1));
  }

  oneOf<T>(choices: readonly T[]): T {
    return choices[this.between(0, choices.length - 1)];
  }
}

/** The id of a sample record: always the same for the same name. */
export function guidOf(name: string): string {
  const first = hash(name);
  const second = hash(name, 0x9e3779b9);
  const third = mix(first ^ second);
  const version = (second >>> 16) & 0x0fff;
  const variant = second & 0x3fff;
  return (
    `${fourDigits(first >>> 16)}${fourDigits(first)}-${fourDigits(third)}-` +
    `${fourDigits(0x4000 | version)}-${fourDigits(0x8000 | variant)}-` +
    `${fourDigits(third >>> 16)}${fourDigits(mix(third))}${fourDigits(mix(second))}`
  );
}

function fourDigits(value: number): string {
  return ((value & 0xffff) | 0x10000).toString(16).slice(1);
}
