/*
 * Checks which groups and options the drug picker offers for a given cabinet, search text and
 * question. `list` turns the nested groups into plain lines, so that each case can state the whole
 * picker as a person would read it. In these lines, '>' marks the chosen drug and '+' one that
 * would be added to the cabinet.
 */
import { type PickerGroup } from '@/components/picker-page/picker-group';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';

import { type DrugSelection, drugGroups, type DrugQuestion } from './drug-picker';

/**
 * 'Injectables' precedes 'Antibiotics' here but follows it in the expected lists, which shows that
 * the picker sorts the groups.
 */
const categories = [
  category('Injectables', 'Penalject', 'Orbacef (LA)'),
  category('Drenches', 'Zincbolt'),
  category('Antibiotics', 'Morcef', 'Lactorate'),
];
/**
 * 'Morcef' has two entries, one under a category that isn't on sale. It is still expected once, as
 * the picker compares drug names and not categories.
 */
const cabinet = [
  new DrugCabinetEntry(100, 'Zincbolt', 'Drenches'),
  new DrugCabinetEntry(100, 'Morcef', 'From last year'),
  new DrugCabinetEntry(100, 'Morcef', 'Antibiotics'),
];

function category(name: string, ...drugs: string[]) {
  return { name, drugs: drugs.map((drug) => ({ name: drug })) };
}

/** The list as a person reads it; folded groups show their heading and count alone. */
function list(
  searched = '',
  question: Partial<DrugQuestion> = {},
  drugs = { categories, cabinet },
): string[] {
  const allowedDrugCategoryNames = ['Injectables', 'Antibiotics'];
  // A group without `isOpen` can't be folded, so it is written without a count. A folded one hides
  // its options.
  const lines = ({
    heading,
    isOpen,
    count,
    options = [],
    groups = [],
  }: PickerGroup<DrugSelection>): string[] => [
    ...(heading ? [isOpen === undefined ? heading : `${heading} (${count})`] : []),
    ...(isOpen === false
      ? []
      : options.map(({ name, isChosen, picked }) =>
          [isChosen ? '> ' : '', name, picked.shouldAddToCabinet ? ' +' : ''].join(''),
        )),
    ...groups.flatMap(lines),
  ];
  return drugGroups(drugs, searched, { allowedDrugCategoryNames, ...question }).flatMap(lines);
}

// Counts include 'Other' but not what the cabinet already shows: 'Antibiotics (2)' is 'Lactorate'
// and 'Other', as 'Morcef' is in the cabinet. 'zinc' finds nothing, because 'Drenches' isn't among
// the categories allowed by default.
it.each([
  [
    'everything',
    '',
    {},
    ['YOUR DRUG CABINET', 'Morcef', 'AVAILABLE DRUGS', 'Antibiotics (2)', 'Injectables (3)'],
  ],
  [
    'the chosen drug in sight',
    '',
    { selectedDrug: 'Lactorate', customLabelTexts: ['TREATMENT', 'TREATMENTS'] },
    [
      ...['YOUR DRUG CABINET', 'Morcef', 'AVAILABLE TREATMENTS'],
      ...['Antibiotics (2)', '> Lactorate +', 'Other', 'Injectables (3)'],
    ],
  ],
  ['what is searched', '(la', {}, ['AVAILABLE DRUGS', 'Injectables', 'Orbacef (LA) +']],
  [
    '"Other" in every group',
    'OTH',
    {},
    ['AVAILABLE DRUGS', 'Antibiotics (1)', 'Other', 'Injectables (1)', 'Other'],
  ],
  ['nothing', 'zinc', {}, []],
  [
    'a single category without its name',
    '',
    { allowedDrugCategoryNames: ['Drenches'] },
    ['YOUR DRUG CABINET', 'Zincbolt', 'AVAILABLE DRUGS', 'Other'],
  ],
  [
    'a way to take it back',
    '',
    { selectedDrug: 'Zincbolt', allowedDrugCategoryNames: ['Drenches'], offersNone: true },
    ['None', 'YOUR DRUG CABINET', '> Zincbolt', 'AVAILABLE DRUGS', 'Other'],
  ],
  [
    'all drugs alike where the cabinet is hidden',
    '',
    { allowedDrugCategoryNames: ['Drenches'], hideDrugCabinet: true },
    ['AVAILABLE DRUGS', 'Zincbolt +', 'Other'],
  ],
] as const)('lists %s', (_, searched, question, lines) => {
  expect(list(searched, question)).toEqual(lines);
});

// Two categories are asked for and one is left, so its heading stays. `slice(2)` skips the
// headings of the cabinet and of the available drugs.
it('opens the one category that a server still has, and names it', () => {
  const drugs = { categories: categories.slice(0, 1), cabinet: [] };
  expect(list('', {}, drugs).slice(2)).toEqual(['Injectables', 'Penalject +', 'Orbacef (LA) +', 'Other']);
});

it('says why the cabinet is empty', () => {
  // Calls `drugGroups` directly, since `list` leaves out a group's `text`.
  const [own] = drugGroups({ categories, cabinet: [] }, '', { allowedDrugCategoryNames: ['Drenches'] });
  expect(own.text).toContain('automatically get added');
  expect(
    drugGroups({ categories, cabinet }, '', { allowedDrugCategoryNames: ['Drenches'] })[0].text,
  ).toBeUndefined();
});
