/*
 * Describes how a paddock is entered, named and removed, and when it can be saved. The name is
 * checked without its outer blanks and also loses them in the record.
 */
import { type OptionList } from '@/components/option-list/option-list';
import { type EnteredKind } from '@/components/record-form/entered-record';
import { wayTo } from '@/navigation/way-to';
import { Paddock } from '@/records/paddock';

import { isCoverage } from './areas';
import { removePaddock } from './remove-paddock';
import { paddocks } from './subjects';

export const farmAreaTypes: OptionList = {
  label: 'Farm Area Type',
  rows: [['Dairy Farm Effective Area', 'Support Land']],
  required: true,
};

export const paddockEntry = {
  of: paddocks,
  // `defaults` are separate from the new record and fill in a coverage of 95, which passes
  // `isCoverage`.
  create: (farmId) => new Paddock(farmId),
  asks: ['name', 'blockArea', 'paddockCovered', 'farmAreaType'],
  defaults: () => ({ paddockCovered: 95, farmAreaType: 'Dairy Farm Effective Area' }),
  naming: {
    among: 'paddocks',
    taken: (name) => `You already have a paddock called "${name}". Please enter a new name.`,
    renaming: (name) => ({
      modalMessage: `Do you wish to update the name to "${name}" for all applications recorded against this paddock?`,
      confirmText: 'Update Name',
      cancelText: 'Keep the paddock name the same',
    }),
  },
  // Changes the record itself; `void` drops the value of the assignment.
  complete: (paddock) => void (paddock.name = paddock.name.trim()),
  leadsTo: () => wayTo('PaddocksListPage'),
  returnsAboveList: true,
  removal: removePaddock,
} satisfies EnteredKind<Paddock>;

/**
 * The size is optional but at most 100, so 100.01 fails. The coverage is required, from 1 to 100.
 */
export function isPaddockComplete({ name, blockArea, paddockCovered }: Partial<Paddock>): boolean {
  return !!name?.trim() && (blockArea ?? 0) <= 100 && isCoverage(paddockCovered);
}
