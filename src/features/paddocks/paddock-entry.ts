import { type OptionList } from '@/components/option-list/option-list';
import { type EnteredKind } from '@/components/record-form/entered-record';
import { wayTo } from '@/navigation/way-to';
import { Paddock } from '@/records/paddock';

import { isCoverage } from './areas';
import { removePaddock } from './remove-paddock';
import { paddocks } from './subjects';

export const farmAreaTypes: OptionList = {
  label: 'Farm Area Type',
  name: 'farmAreaType',
  rows: [['Dairy Farm Effective Area', 'Support Land']],
  required: true,
};

export const paddockEntry: EnteredKind<Paddock> = {
  of: paddocks,
  create: (farmId) => new Paddock(farmId),
  asks: ['name', 'blockArea', 'paddockCovered', 'farmAreaType'],
  defaults: { paddockCovered: 95, farmAreaType: 'Dairy Farm Effective Area' },
  complete: (paddock) => void (paddock.name = paddock.name.trim()),
  leadsTo: () => wayTo('PaddocksListPage'),
  returnsAboveList: true,
  removal: removePaddock,
};

export function isPaddockComplete({ name, blockArea, paddockCovered }: Partial<Paddock>): boolean {
  return !!name?.trim() && (blockArea ?? 0) <= 100 && isCoverage(paddockCovered);
}

/** The paddock may keep its own name, and take that of one which was removed. */
export function isNameTaken(name: string, paddocks: readonly Paddock[], own?: Paddock): boolean {
  const plain = (text: string) => text.trim().toLowerCase();
  return paddocks.some(
    (other) => other.active && other.externalGUID !== own?.externalGUID && plain(other.name) === plain(name),
  );
}
