/*
 * Gives everyone the same reasons for using teat salve, each as an object with a name.
 */
import type { SubjectSample } from './sample.ts';

const reasons = [
  'Other',
  'Chapped Teats',
  'Sunburn',
  'Cold Weather',
  'Mastitis Prevention',
  'Teat End Damage',
];

export function teatSalveReasons(): SubjectSample {
  return { lists: { TORV_TEAT_SALVE_REASONS: reasons.map((name) => ({ name })) } };
}
