/** A category of all drugs on sale, as the server sends it. */
export interface DrugCategory {
  readonly name: string;
  readonly drugs: readonly { readonly name: string }[];
}

/** The categories that each kind of treatment offers. */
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
