/*
 * Builds the groups of the page on which a drug is picked. `drugGroups` narrows the categories to
 * those allowed, takes the cabinet's drugs that occur in them, and offers the remaining ones by
 * category below. The search text is applied to both parts, and groups left without a match
 * disappear. Each option carries the selection it stands for, including whether the drug is still
 * to be added to the cabinet.
 */
import { type PickerGroup, type PickerOption } from '@/components/picker-page/picker-group';
import { isFound } from '@/components/searched-text/searched-text';
import { compareByLetter } from '@/core/lists/natural-order';
import { type AskedPages } from '@/navigation/asked-pages';
import { type DrugCabinetEntry } from '@/records/drug-cabinet-entry';

import { drugsInCabinet } from './drug-cabinet';
import { type DrugCategory } from './drug-categories';

export type DrugQuestion = AskedPages['AddDrugPage']['params'];
export type DrugSelection = AskedPages['AddDrugPage']['result'];

export interface DrugLists {
  readonly categories: readonly DrugCategory[];
  readonly cabinet: readonly DrugCabinetEntry[];
}

const emptyCabinet =
  'You currently do not have any drug treatments in your drug cabinet, for this type of treatment. Drug treatments automatically get added to the drug cabinet after creating a treatment record.';

/** The drugs in the farm's cabinet, and below them all on sale. */
export function drugGroups(
  { categories, cabinet }: DrugLists,
  searched: string,
  question: DrugQuestion,
): PickerGroup<DrugSelection>[] {
  const { allowedDrugCategoryNames, customLabelTexts = ['DRUG', 'DRUGS'] } = question;
  const allowed = categories.filter(({ name }) => allowedDrugCategoryNames.includes(name));
  // A cabinet drug is shown if its name is on sale in an allowed category. The category stored in
  // its own entry plays no part in that.
  const onSale = new Set(allowed.flatMap(({ drugs }) => drugs.map(({ name }) => name)));
  const own = question.hideDrugCabinet
    ? []
    : drugsInCabinet(cabinet.filter(({ drug }) => onSale.has(drug.name)));

  const option = (choice: DrugSelection): PickerOption<DrugSelection> => ({
    name: choice.drug,
    picked: choice,
    isChosen: choice.drug === question.selectedDrug,
  });
  const found = (options: PickerOption<DrugSelection>[]) =>
    options.filter(({ name }) => isFound(name, searched));

  const ownOptions = found(
    own.map(({ drug, category }) =>
      option({ drug: drug.name, category: category.name, shouldAddToCabinet: false }),
    ),
  );
  const ownNames = new Set(own.map(({ drug }) => drug.name));
  const groups = allowed
    .map(({ name: category, drugs }) => {
      // Cabinet drugs are left out, so that none is offered again below the cabinet and marked to
      // be added a second time.
      const others = drugs.filter(({ name }) => !ownNames.has(name));
      const options = found([
        ...others.map(({ name }) => option({ drug: name, category, shouldAddToCabinet: true })),
        option({ drug: 'Other', category, shouldAddToCabinet: false }),
      ]);
      // A search opens all groups, or its matches would stay hidden. Otherwise the group with the
      // chosen drug opens. 'Other' is in each group, so choosing it opens them all.
      const isOpen = !!searched || options.some(({ isChosen }) => isChosen);
      return { heading: category, isOpen, count: options.length, options };
    })
    .filter(({ count }) => count)
    .sort((one, other) => compareByLetter(one.heading, other.heading));

  const none = { name: 'None', picked: { drug: '', category: '', shouldAddToCabinet: false } };
  // An empty cabinet keeps its group while nothing is searched, because that shows the text
  // explaining how it gets filled.
  return [
    ...(question.offersNone && !searched ? [{ options: [none] }] : []),
    ...(ownOptions.length || !(searched || question.hideDrugCabinet)
      ? [{ heading: 'YOUR DRUG CABINET', text: own.length ? undefined : emptyCabinet, options: ownOptions }]
      : []),
    ...(groups.length
      ? [{ heading: `AVAILABLE ${customLabelTexts[1]}`, groups: alone(groups, question) }]
      : []),
  ];
}

/** A single category isn't folded. If only one was asked for, it has no heading either. */
function alone(groups: PickerGroup<DrugSelection>[], { allowedDrugCategoryNames }: DrugQuestion) {
  if (groups.length > 1) return groups;
  // Dropping `isOpen` and `count` is what makes the group unfoldable. `drugGroups` calls this with
  // at least one group, so there is a first to take.
  const [{ heading, options }] = groups;
  // Goes by the number of categories asked for, not found: if two were asked for and one is left,
  // its name is still shown.
  return [{ heading: allowedDrugCategoryNames.length > 1 ? heading : undefined, options }];
}
