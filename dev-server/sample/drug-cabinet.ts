/*
 * Turns a table of drug names by farm into cabinet records. Each name is looked up in the drug
 * catalogue for its category, which also decides whether the entry is a remedy.
 */
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { drugNamed } from './drugs.ts';
import type { SubjectSample } from './sample.ts';
import { personNamed } from './users.ts';

const ofLargeFarm = ['Udrelin 24', 'Clarivane LC', 'Quartamast Forte', 'Pennaflow 300', 'Drysecure 600'];

const cabinets: Record<number, string[]> = {
  10234: ['Udrelin 24', 'Clarivane LC', 'Tolvarin LA', 'Easymove Once', 'Zincbolt Oral', 'Comfrey Hoof Balm'],
  10871: ['Clarivane LC', 'Pennaflow 300'],
  20518: ['Quartamast Forte', 'Calcimag Plus', 'Eprivane Pour-On'],
  30077: ofLargeFarm,
  30078: ofLargeFarm,
};

export function drugCabinets({ day }: Calendar): SubjectSample {
  // Object.entries gives the farm numbers as strings, hence Number(farm) below. The id is made
  // from farm and name, so a name listed twice for a farm would give two records with one id.
  const entries = Object.entries(cabinets).flatMap(([farm, names]) =>
    names.map((name, index) => {
      const { category } = drugNamed(name);
      return {
        externalGUID: guidOf(`cabinet ${farm} ${name}`),
        active: true,
        farm: { id: null, idFarmLogical: Number(farm) },
        drug: { name },
        category: { name: category, drugs: [] },
        type: category === 'Natural/Homeopathic Remedies' ? 'Remedy' : 'RVM',
        lastUpdatedUser: personNamed('aroha').id,
        lastUpdatedDate: day(-30 - index),
      };
    }),
  );
  return { records: { TORV_DRUG_CABINET: entries } };
}
