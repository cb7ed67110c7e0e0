/** Part of the list of all drugs that are on sale, as the server sends it. */
export interface DrugCategory {
  readonly name: string;
  readonly drugs: readonly { readonly name: string }[];
}

/** From which categories each kind of treatment takes its drugs. */
export const categoriesFor = {
  animals: [
    'Mastitis Antibiotics',
    'Injectable Antibiotics',
    'Intra-uterine Antibiotics',
    'Topical Antibiotics',
    'Anti-inflammatory Drugs',
    'Metabolic Treatments',
    'Teat Salves/Ointments',
    'Teat Sprays',
    'Hormones',
    'Natural/Homeopathic Remedies',
  ],
  dryCows: ['Dry Cow'],
  teatSealing: ['Internal Teat Sealants'],
  drenches: ['Drenches'],
  teatSalves: ['Teat Salves/Ointments', 'Teat Sprays'],
  vaccines: ['Vaccines', 'Vitamins/Minerals'],
} as const satisfies Record<string, readonly string[]>;
