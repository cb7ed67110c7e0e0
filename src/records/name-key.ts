import { cowKey } from './herd-treatments/cow-keys';

/**
 * Mobs and paddocks that share a key are called alike, such as "Herd 1", "herd  01" and "Herd1". A blank only counts
 * between two numbers, and an apostrophe never: phones write different ones.
 */
export function nameKey(name: string): string {
  return cowKey(name.replace(/[\s'‘’]+/g, ' ')).replace(/(\D) | (?=\D)/g, '$1');
}
