/*
 * Lists the drugs in a farm's cabinet and offers to remove them. `drugsInCabinet` reduces the
 * entries to one per name, and `cabinetList` builds on it: a search keeps the order by name and
 * makes each match removable, while the unsearched list puts entries of type 'RVM' first and lets
 * just those be removed.
 */
import { type RecordRow } from '@/components/record-list/record-tabs';
import { isFound } from '@/components/searched-text/searched-text';
import { sortedBy } from '@/core/lists/sorted-by';
import { type RecordChange } from '@/actions/record-action';
import { type DrugCabinetEntry } from '@/records/drug-cabinet-entry';

/** The farm's drugs by name. A drug with several entries is listed once. */
export function drugsInCabinet(entries: readonly DrugCabinetEntry[]): DrugCabinetEntry[] {
  const firstOfEach = new Map<string, DrugCabinetEntry>();
  // Sorting comes first because a `Map` keeps the order of insertion. The entry that sorts first
  // then represents its name, and the result is in order already.
  for (const entry of sortedBy(entries, ({ drug }) => [drug.name])) {
    if (!firstOfEach.has(entry.drug.name)) firstOfEach.set(entry.drug.name, entry);
  }
  return [...firstOfEach.values()];
}

const removeFromCabinet: RecordChange<DrugCabinetEntry, 'ConfirmModalPage'> = {
  of: { listName: 'drugCabinetEntries' },
  ifRefused: 'keep',
  label: () => 'Remove',
  tone: 'danger',
  appliesTo: () => true,
  asks: ([{ type }]) => [
    'ConfirmModalPage',
    {
      modalTitle: 'Confirm',
      modalMessage: `Are you sure you want to remove this ${type} from your drug cabinet?`,
      confirmText: 'Yes',
      cancelText: `No, I want to keep this ${type}`,
    },
    'danger',
  ],
  // Marks the entry as inactive instead of taking it out of a list.
  change: (entry) => void (entry.active = false),
};

/** For the cabinet's own page: first the drugs that the farm has chosen itself, which can be removed. */
export function cabinetList(entries: readonly DrugCabinetEntry[], searched: string) {
  const isOwn = ({ type }: DrugCabinetEntry) => type === 'RVM';
  const drugs = drugsInCabinet(entries);
  return {
    isEmpty: !drugs.length,
    drugs: searched
      ? drugs.filter(({ drug }) => isFound(drug.name, searched))
      : sortedBy(drugs, (entry) => [isOwn(entry) ? 0 : 1]),
    // The row shows one entry but stands for all with the same name and type, so that a removed
    // drug doesn't reappear through a duplicate.
    row: (entry: DrugCabinetEntry): RecordRow<DrugCabinetEntry> => ({
      name: entry.drug.name,
      isAll: true,
      standsFor: entries.filter(({ drug, type }) => drug.name === entry.drug.name && type === entry.type),
      before: searched || isOwn(entry) ? [removeFromCabinet] : [],
      after: searched ? [removeFromCabinet] : [],
    }),
  };
}
