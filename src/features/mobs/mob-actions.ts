import { type MobTreatment } from '@/records/herd-treatments/mob';

type Counted = `${'Drench' | 'DryCowTreatment' | 'Vaccine'}${'Update' | 'Removed'}`;

/** Analytics events of an action on a mob. */
export function countsOf<Name extends Counted>(name: Name) {
  return { asked: [`${name}Started`], confirmed: [`${name}Updated`], declined: [`${name}Cancel`] } as const;
}

/** For questions. */
export function quotedName<T extends MobTreatment>([{ mobName }]: readonly T[]): string {
  return `"${mobName}"`;
}
