/*
 * Holds the sample's drugs in one table by category and offers them in two shapes. When the module
 * loads, the rows are flattened into a map by name, with dose and milk texts split into number and
 * unit, and drugNamed reads from that map. drugCategories reads the table itself, so it keeps the
 * table's order and grouping.
 */
import type { SubjectSample } from './sample.ts';

/** A drug and how it is usually given. */
export interface Drug {
  name: string;
  category: string;
  dose: [amount: number, unit: string];
  method: string;
  /**
   * At least 1, because courseSoFar takes the last dose from place doses - 1.
   */
  doses: number;
  /**
   * Null for a single dose. Other values must be keys of halfDaysBetweenDoses, which courseSoFar
   * uses to space the doses.
   */
  interval: Interval;
  /**
   * For the dates in courseSoFar a milking counts as one half-day, a day as two, hours are rounded
   * up to half-days, and one more is added: 36 Hours gives 3 + 1 = 4. A period of 0 adds nothing
   * at all.
   */
  milk: [period: number, type: string];
  meatDays: number;
}

type Interval = '12 hr' | '24 hr' | '48 hr' | '72 hr' | null;
type Row = [
  name: string,
  dose: string,
  method: string,
  doses: number,
  interval: Interval,
  milk: string,
  meatDays: number,
];

/** All names are invented: no such products are sold. */
const catalogue: Record<string, Row[]> = {
  'Mastitis Antibiotics': [
    ['Clarivane LC', '1 Tube(s)', 'Intra-mammary', 3, '12 hr', '8 Milkings', 14],
    ['Udrelin 24', '1 Tube(s)', 'Intra-mammary', 3, '24 hr', '4 Days', 10],
    ['Quartamast Forte', '1 Tube(s)', 'Intra-mammary', 2, '24 hr', '96 Hours', 21],
  ],
  'Injectable Antibiotics': [
    ['Pennaflow 300', '20 ml', 'Intra-muscular', 3, '24 hr', '6 Milkings', 30],
    ['Tolvarin LA', '30 ml', 'Subcutaneous', 2, '72 hr', '7 Days', 35],
    ['Ceftoran RTU', '10 ml', 'Subcutaneous', 3, '24 hr', '0 Days', 9],
  ],
  'Intra-uterine Antibiotics': [['Metrovane Wash', '1 Tube(s)', 'Intra-uterine', 1, null, '0 Days', 2]],
  'Topical Antibiotics': [['Hoofmist Blue', '5 ml', 'Topical', 2, '48 hr', '0 Days', 0]],
  'Anti-inflammatory Drugs': [
    ['Febralon 50', '15 ml', 'Intravenous', 1, null, '36 Hours', 5],
    ['Easymove Once', '25 ml', 'Subcutaneous', 1, null, '3 Days', 10],
  ],
  'Metabolic Treatments': [
    ['Calcimag Plus', '500 ml', 'Subcutaneous', 1, null, '0 Days', 0],
    ['Ketolift Drench', '300 ml', 'Oral', 3, '24 hr', '0 Days', 0],
  ],
  Hormones: [['Cyclorin', '2 ml', 'Intra-muscular', 1, null, '0 Days', 1]],
  'Natural/Homeopathic Remedies': [['Comfrey Hoof Balm', '10 gram', 'Topical', 3, '24 hr', '0 Days', 0]],
  'Dry Cow': [
    ['Drysecure 600', '4 Tube(s)', 'Intra-mammary', 1, null, '35 Days', 49],
    ['Cloxalon DC', '4 Tube(s)', 'Intra-mammary', 1, null, '49 Days', 30],
  ],
  'Internal Teat Sealants': [['Sealtight ITS', '4 Tube(s)', 'Intra-mammary', 1, null, '4 Days', 0]],
  Drenches: [
    ['Eprivane Pour-On', '50 ml', 'Pour-on', 1, null, '0 Days', 0],
    ['Levamax Oral', '75 ml', 'Oral', 1, null, '2 Days', 10],
    ['Zincbolt Oral', '40 ml', 'Oral', 5, '24 hr', '4 Milkings', 7],
  ],
  'Teat Salves/Ointments': [['Softudder Cream', '5 gram', 'Topical', 1, null, '0 Days', 0]],
  'Teat Sprays': [
    ['Iodolan Spray', '10 ml', 'Topical', 1, null, '0 Days', 0],
    ['Lactashield', '10 ml', 'Topical', 1, null, '0 Days', 0],
  ],
  Vaccines: [
    ['Leptoward 3', '2 ml', 'Subcutaneous', 1, null, '0 Days', 0],
    ['Rotacalf Pre', '2 ml', 'Intra-muscular', 1, null, '0 Days', 0],
  ],
  'Vitamins/Minerals': [
    ['Selenate B12', '10 ml', 'Subcutaneous', 1, null, '0 Days', 0],
    ['Cuprivane Bolus', '1 cap', 'Oral', 1, null, '0 Days', 0],
  ],
};

/**
 * The name is the only key. If it stood under two categories, the later row would win here while
 * drugCategories still listed both.
 */
const drugs = new Map(
  Object.entries(catalogue).flatMap(([category, rows]) =>
    rows.map(([name, dose, method, doses, interval, milk, meatDays]): [string, Drug] => [
      name,
      { name, category, dose: measure(dose), method, doses, interval, milk: measure(milk), meatDays },
    ]),
  ),
);

/**
 * The unit must be one word, as only the first two parts are kept: "500 ml" becomes 500 and "ml".
 */
function measure(text: string): [number, string] {
  const [amount, unit] = text.split(' ');
  return [Number(amount), unit];
}

export function drugNamed(name: string): Drug {
  const drug = drugs.get(name);
  // A misspelt name in another sample table stops here, rather than giving a record without a
  // drug.
  if (!drug) throw new Error(`The sample has no drug ${name}`);
  return drug;
}

export function drugCategories(): SubjectSample {
  const categories = Object.entries(catalogue).map(([name, rows]) => ({
    name,
    drugs: rows.map(([drug]) => ({ name: drug })),
  }));
  return { lists: { TORV_DRUG_CATEGORIES: categories } };
}
