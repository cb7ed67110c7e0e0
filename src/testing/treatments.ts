/*
 * Builds records for tests from a few words, with defaults that a test overrides where a value
 * matters to it. Short texts such as "3 Jun AM" become times in 2024 through one parser, which
 * also serves the helper for the current time. The builders for treatments and findings create an
 * instance of the real record class, assign the defaults and then the test's own values, so the
 * latter win. That merge is one level deep: a nested object such as a drug replaces the default
 * one whole.
 */
import { formatDate } from '@/core/dates/format';
import { type HalfDay, type Moment, type Now, nowAt } from '@/core/dates/time';
import { AnimalTreatment, SickAndDiseasedRecord } from '@/records/animal-treatment';
import { DrenchTreatment } from '@/records/drench-treatment';
import { DryCowTreatment } from '@/records/dry-cow-treatment';
import { type HerdTreatment, type TreatmentDose } from '@/records/herd-treatments/herd-treatment';
import { TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { VaccineTreatment } from '@/records/vaccine-treatment';

import { farmTime } from './farm-time';

/** "3 Jun AM" in 2024; tests of one season need no years. */
export function halfDay(text: string): HalfDay {
  // A half day is the moment it begins, so "3 Jun PM" is passed on as "3 Jun 12:00" and "3 Jun AM"
  // as "3 Jun 00:00".
  return timeIn2024<HalfDay>(text.replace('AM', '00:00').replace('PM', '12:00'));
}

function timeIn2024<T extends Moment>(text: string): T {
  const [day, month, time] = text.split(' ');
  // Each month name takes three letters, so its position divided by three counts the months before
  // it: "Jun" is found at 15, which gives 1 + 5 = 6. The name must be spelt as in this string,
  // capital included.
  const number = 1 + 'JanFebMarAprMayJunJulAugSepOctNovDec'.indexOf(month) / 3;
  return farmTime<T>(`2024-${String(number).padStart(2, '0')}-${day.padStart(2, '0')} ${time}`);
}

export function halfDayText(time: Moment | null | undefined): string | undefined {
  // The format asks for the form that halfDay reads, so expectations can be written like the
  // input. A missing time gives undefined, not an empty text.
  return time ? formatDate(time, 'D MMM A') : undefined;
}

/** "3 Jun 16:30" */
export function nowIs(text: string): Now {
  return nowAt(timeIn2024(text));
}

export function dose(given: string, but: Partial<TreatmentDose> = {}): TreatmentDose {
  // The identifier comes from the given text, so two doses in the same half day share it unless
  // the test passes another.
  return { externalGUID: `dose ${given}`, active: true, administeredDate: halfDay(given), ...but };
}

/**
 * Three daily doses from Monday 3 June 2024 AM, or earlier where treatment ended earlier, after which milk is withheld
 * for four milkings.
 */
const courseOf = ({ lastTreatmentDate }: Partial<HerdTreatment>) => ({
  status: lastTreatmentDate ? 'Withholding' : 'Treating',
  treatmentStartDate: Math.min(halfDay('3 Jun AM'), lastTreatmentDate ?? Infinity) as HalfDay,
  numberOfDoses: 3,
  treatmentInterval: '24 hr',
  milkingWithholdingPeriod: 4,
  milkingWithholdingType: 'Milkings',
  milkingFrequency: 'Twice Daily',
});

export function treated(cow: string, but: Partial<AnimalTreatment> = {}): AnimalTreatment {
  // A hyphen decides how the animal is identified: "19-42" becomes the birth id and leaves the
  // animal code null, while "42" does the reverse.
  const isBirthId = cow.includes('-');
  // The overrides are used twice: courseOf derives status and start from them, then they are
  // spread last. With a last treatment on 1 Jun AM the status is "Withholding" and the start moves
  // back to 1 Jun AM; with one on 5 Jun AM the start stays at 3 Jun AM.
  return Object.assign(new AnimalTreatment(100), {
    externalGUID: `treatment of ${cow}`,
    animalKestrow: {
      farm: { idFarmLogical: 100 },
      animal: { animalCode: isBirthId ? null : cow, birthId: isBirthId ? cow : null },
    },
    disease: { name: 'Mastitis' },
    drug: { name: 'Orbacef' },
    amountPerDose: 2,
    treatmentAmountType: 'Tube(s)',
    ...courseOf(but),
    ...but,
  });
}

/** Lame since Monday 3 June 2024. */
export function found(cow: string, but: Partial<SickAndDiseasedRecord> = {}): SickAndDiseasedRecord {
  return Object.assign(new SickAndDiseasedRecord(100), {
    externalGUID: `finding of ${cow}`,
    animalKestrow: { farm: { idFarmLogical: 100 }, animal: { animalCode: cow } },
    disease: { name: 'Lameness' },
    observedDate: halfDay('3 Jun AM'),
    ...but,
  });
}

export function drenched(mobName: string, but: Partial<DrenchTreatment> = {}): DrenchTreatment {
  return Object.assign(new DrenchTreatment(100), {
    externalGUID: `drench of ${mobName}`,
    mobName,
    drug: { name: 'Zincbolt' },
    amountPerDose: 20,
    ...courseOf(but),
    ...but,
  });
}

/** One dose on Monday 3 June 2024 AM. */
export function vaccinated(mobName: string, but: Partial<VaccineTreatment> = {}): VaccineTreatment {
  // Unlike a drench, this takes nothing from courseOf, so a test that needs a status, an interval
  // or a withholding period passes it in.
  return Object.assign(new VaccineTreatment(100), {
    externalGUID: `vaccine of ${mobName}`,
    mobName,
    drug: { name: 'Leptoward' },
    amountPerDose: 2,
    treatmentAmountType: 'ml',
    treatmentStartDate: halfDay('3 Jun AM'),
    ...but,
  });
}

/** On Monday 3 June 2024 AM, after which milk is withheld for four days. */
export function driedOff(mobName: string, but: Partial<DryCowTreatment> = {}): DryCowTreatment {
  return Object.assign(new DryCowTreatment(100), {
    externalGUID: `dry cows of ${mobName}`,
    mobName,
    drug: { name: 'Drysecure' },
    treatmentStartDate: halfDay('3 Jun AM'),
    milkingWithholdingPeriod: 4,
    ...but,
  });
}

/** In use since Monday 3 June 2024 AM. */
export function salved(mobName: string, but: Partial<TeatSalveTreatment> = {}): TeatSalveTreatment {
  return Object.assign(new TeatSalveTreatment(100), {
    externalGUID: `salve of ${mobName}`,
    mobName,
    drug: { name: 'Softudder' },
    reasonForUse: { name: 'Sunburn' },
    treatmentStartDate: halfDay('3 Jun AM'),
    ...but,
  });
}
