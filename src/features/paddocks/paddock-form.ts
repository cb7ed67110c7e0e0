import { type OptionList } from '@/components/option-list/option-list';
import { type FormDefinition } from '@/components/record-form/form-definition';
import { wayTo } from '@/navigation/way-to';
import { Paddock, usualCoverage } from '@/records/paddock';

import { isCoverage } from './areas';
import { removePaddock } from './remove-paddock';
import { paddocks } from './screens';

export const farmAreaTypes: OptionList = {
  label: 'Farm Area Type',
  rows: [['Dairy Farm Effective Area', 'Support Land']],
  required: true,
};

export const paddockForm = {
  of: paddocks,
  create: (farmId) => new Paddock(farmId),
  fieldNames: ['name', 'blockArea', 'paddockCovered', 'farmAreaType'],
  defaults: () => ({ paddockCovered: usualCoverage, farmAreaType: 'Dairy Farm Effective Area' }),
  naming: {
    among: 'paddocks',
    taken: (name) => `You already have a paddock called "${name}". Please enter a new name.`,
    renaming: (name) => ({
      modalMessage: `Do you wish to update the name to "${name}" for all applications recorded against this paddock?`,
      confirmText: 'Update Name',
      cancelText: 'Keep the paddock name the same',
    }),
    restorable: {
      among: ['allPaddocks'],
      find: (paddocks: readonly Paddock[]) => paddocks.filter(({ active }) => !active),
      question: (name) => ({
        modalMessage: `A paddock called "${name}" has been removed. Do you wish to bring it back as it was, with its history?`,
        confirmText: 'Bring It Back',
        cancelText: 'No, this is another paddock',
      }),
    },
  },
  leadsTo: () => wayTo('PaddocksListPage'),
  removal: removePaddock,
} satisfies FormDefinition<Paddock>;

/** Values that are stored already are accepted. */
export function isPaddockComplete(answers: Partial<Paddock>, before?: Paddock): boolean {
  const { name, blockArea, paddockCovered } = answers;
  const isAsBefore = (field: 'blockArea' | 'paddockCovered') => !!before && answers[field] === before[field];
  return (
    !!name?.trim() &&
    (isAsBefore('blockArea') || (blockArea ?? 0) <= 100) &&
    (isAsBefore('paddockCovered') || isCoverage(paddockCovered))
  );
}
