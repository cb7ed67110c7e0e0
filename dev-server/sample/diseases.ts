/*
 * Offers a fixed list of disease names, each wrapped in an object of its own. It takes no
 * calendar, so it is the same at any time.
 */
import type { SubjectSample } from './sample.ts';

const diseases = [
  ...['Mastitis', 'Lameness', 'Metritis', 'Milk Fever', 'Retained Membranes', 'Calving Difficulty'],
  ...['Ketosis', 'Grass Staggers', 'Bloat', 'Down Cow', 'Facial Eczema', 'Footrot', 'Pink Eye', 'Pneumonia'],
  ...['Non-cycling', 'Displaced Abomasum', 'Woody Tongue', 'Injury', 'Scours', 'Other'],
];

export function diseaseNames(): SubjectSample {
  return { lists: { TORV_DISEASES: diseases.map((name) => ({ name })) } };
}
