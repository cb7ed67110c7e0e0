/*
 * Checks which treatments count as recent and how the diseases are ranked.
 */
import { farmTime } from '@/testing/farm-time';
import { nowIs } from '@/testing/treatments';

import { recentDiseases } from './recent-diseases';

const treated = (name: string | null, date: string) => ({
  disease: { name },
  treatmentStartDate: farmTime<never>(date),
});

it('counts the diseases of a year and the days before in its first month', () => {
  const treatments = [
    treated('Mastitis', '2023-08-01'),
    treated('Lameness', '2024-08-01'),
    treated('Mastitis', '2024-02-03 12:00'),
    treated('Bloat', '2024-08-02'),
    treated('Bloat', '2023-07-31 12:00'),
    treated(null, '2024-08-02'),
    treated('Lameness', '2024-01-01'),
  ];
  // Counting starts on 1 Aug 2023, so Bloat loses its treatment of 31 Jul and has 1. Lameness and
  // Mastitis have 2 each, and the tie is settled by letter. The unnamed disease is ignored.
  expect(recentDiseases(treatments, nowIs('15 Aug 09:00'))).toEqual(['Lameness', 'Mastitis', 'Bloat']);
});
