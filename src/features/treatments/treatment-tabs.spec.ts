/*
 * Checks the three tabs of the treatment list as text: the badge count, then section titles and
 * rows with their actions. The helpers build a treatment that is open, withheld or ended, with
 * dates chosen around 3 Jun. Each test passes all treatments at once and reads one tab, so it also
 * covers how the records of a cow affect each other.
 */
import { type AnimalTreatment } from '@/records/animal-treatment';
import { readTab } from '@/testing/record-tabs';
import { dose, drenched, halfDay, nowIs, treated } from '@/testing/treatments';

import { treatmentTabs } from './treatment-tabs';

const open = (cow: string, from: string, but: Partial<AnimalTreatment> = {}) =>
  treated(cow, { treatmentStartDate: halfDay(from), ...but });
/** Treated with a single dose, and withheld for two milkings: clear after three half-days. */
const withheld = (cow: string, from: string, but: Partial<AnimalTreatment> = {}) =>
  treated(cow, {
    status: 'Withholding',
    lastTreatmentDate: halfDay(from),
    milkingWithholdingPeriod: 2,
    ...but,
  });
/**
 * The status decides which date field is filled: the return date for Completed, the outcome date
 * for the rest. The last dose lies far back so that meat is clear by June, unless a test overrides
 * it.
 */
const ended = (cow: string, status: string, date: string, but: Partial<AnimalTreatment> = {}) =>
  treated(cow, {
    status,
    lastTreatmentDate: halfDay('1 Jan AM'),
    [status === 'Completed' ? 'returnedToVATDate' : 'otherOutcomeDate']: halfDay(date),
    ...but,
  });

// The badge of 3 counts 10, who is overdue, 19-123, who is due this morning, and 8, who has had
// all doses. Cows 10 and 09-5 both started on 2 Jun PM, but the imported one is due this afternoon
// instead of overdue, because her passed doses count as given.
it('shows what is due, late doses first, and counts what can be done now', () => {
  const treatments = [
    open('12', '4 Jun AM'),
    open('9', '3 Jun PM', { drug: { name: 'Other' }, disease: { name: 'Other' } }),
    open('ABCD-19-123', '3 Jun AM'),
    open('ABCD-09-5', '2 Jun PM', { externalProvider: 'MINDA Live' }),
    open('10', '2 Jun PM', { amountPerDose: 10, treatmentAmountType: 'ml' }),
    open('8', '1 Jun AM', { treatmentDoses: [dose('1 Jun AM'), dose('2 Jun AM'), dose('3 Jun AM')] }),
  ];
  expect(readTab(treatmentTabs([treatments, [], []], nowIs('3 Jun 08:00'))[0])).toEqual([
    3,
    'Today',
    '10 | Mastitis | 10 ml of Orbacef | Dose Overdue | REMOVE, Give 1st Dose, Complete Treatment',
    '19-123 | Mastitis | 2 tubes of Orbacef | Due AM | REMOVE, Give 1st Dose, Complete Treatment',
    '9 | -- | 2 tubes of -- | Due PM | REMOVE, Give 1st Dose, Complete Treatment',
    '09-5 | Mastitis | 2 tubes of Orbacef | Due PM | IMPORTED',
    '8 | Mastitis | 2 tubes of Orbacef | All Doses Given | REMOVE',
    'Upcoming',
    '12 | Mastitis | 2 tubes of Orbacef | Due Tomorrow AM | REMOVE, Give 1st Dose, Complete Treatment',
  ]);
});

// Cow 7 had her dose on 2 Jun AM and is clear three half-days later, on 3 Jun PM, which has begun
// at 12:00. Cow 9 is half a day behind and has to wait. Cow 8 would be clear like 7, but her open
// treatment still lacks its dose; three half-days from the current one make 5 Jun AM. That open
// record itself is not listed in this tab.
it('lets a cow back into the vat only when all her treatments allow it', () => {
  const treatments = [
    withheld('7', '2 Jun AM'),
    withheld('8', '2 Jun AM'),
    open('8', '2 Jun PM', { numberOfDoses: 1, milkingWithholdingPeriod: 2 }),
    withheld('9', '2 Jun PM'),
    withheld('10', '1 Jun AM'),
    // Records without a cow are about different ones.
    withheld('', '1 Jun AM', { externalGUID: 'one' }),
    withheld('', '9 Jun AM', { externalGUID: 'other' }),
  ];
  const outcomes = 'REMOVE, Return to Vat, Other Outcome';
  expect(readTab(treatmentTabs([treatments, [], []], nowIs('3 Jun 12:00'))[1])).toEqual([
    3,
    'Ready to Be Returned',
    `Mastitis | Ready to Be Returned to Vat | Sun 2 Jun 2024 PM | ${outcomes}`,
    `10 | Mastitis | Ready to Be Returned to Vat | Sun 2 Jun 2024 PM | ${outcomes}`,
    `7 | Mastitis | Ready to Be Returned to Vat | Mon 3 Jun 2024 PM | ${outcomes}`,
    'In Withholding',
    '9 | Mastitis | Estimated Return to Vat | Tue 4 Jun 2024 AM | REMOVE, Other Outcome',
    '8 | Mastitis | Estimated Return to Vat | Wed 5 Jun 2024 AM | REMOVE, Other Outcome',
    'Mastitis | Estimated Return to Vat | Mon 10 Jun 2024 PM | REMOVE, Other Outcome',
  ]);
});

// For 5 and 12, 99 days from 1 May run into August, so they are still withheld and sorted by cow,
// not by date. Of the cleared ones, those who left on 2 Jun come before the one of 1 Jun, and cows
// of the same day are in cow order.
it('keeps cows together whose meat is withheld, and the others by the date on which they left', () => {
  const treatments = [
    ended('7', 'Completed', '1 Jun PM', { threeTitter: 'Yes' }),
    ended('8', 'Other', '2 Jun AM', { otherOutcomeDetail: 'House cow' }),
    ended('9', 'Sold', '2 Jun AM'),
    ended('6', 'Sold', '2 Jun AM'),
    ended('12', 'Completed', '30 May AM', {
      meatWithholdingPeriod: 99,
      lastTreatmentDate: halfDay('1 May AM'),
    }),
    ended('5', 'Culled', '31 May AM', { meatWithholdingPeriod: 99, lastTreatmentDate: halfDay('1 May AM') }),
  ];
  expect(readTab(treatmentTabs([treatments, [], []], nowIs('3 Jun 12:00'))[2])).toEqual([
    0,
    'In Meat Withholding',
    '5 | Mastitis | Culled | Fri 31 May 2024 | REMOVE',
    '12 | Mastitis | Returned to Vat | Thu 30 May 2024 AM | REMOVE',
    'Cleared',
    '6 | Mastitis | Sold | Sun 2 Jun 2024 | REMOVE',
    '8 | Mastitis | House cow | Sun 2 Jun 2024 | REMOVE',
    '9 | Mastitis | Sold | Sun 2 Jun 2024 | REMOVE',
    '7 | Mastitis | Returned to Vat, 3 Titter | Sat 1 Jun 2024 PM | REMOVE',
  ]);
});

it('clears the meat of a cow only when all her treatments allow it', () => {
  const cows = ['7', '8', '9'].map((cow) => ended(cow, 'Completed', '1 Jun PM'));
  // Begun this morning, so it withholds her meat although her earlier treatment has ended.
  const again = open('7', '3 Jun AM', { meatWithholdingPeriod: 5 });
  // Not begun before 4 Jun, so it doesn't withhold her meat yet and 8 stays among the cleared.
  const planned = open('8', '4 Jun AM', { meatWithholdingPeriod: 5 });
  // Reaches cow 9 through the animal code alone, as the drench is recorded for a mob.
  const drench = drenched('Colts', { meatWithholdingPeriod: 5, animals: [{ animalCode: 9 }] });
  const tabs = treatmentTabs([[...cows, again, planned], [drench], []], nowIs('3 Jun 12:00'));
  const told = 'Mastitis | Returned to Vat | Sat 1 Jun 2024 PM | REMOVE';
  expect(readTab(tabs[2])).toEqual([
    0,
    'In Meat Withholding',
    `7 | ${told}`,
    `9 | ${told}`,
    'Cleared',
    `8 | ${told}`,
  ]);
});
