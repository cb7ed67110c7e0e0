/*
 * Describes drench treatments to the record form: the fields it asks for, the values a new record
 * starts with, and how a record is completed and removed. `methodOptions` holds the choices for
 * the `method` field, and two sets of names say what is counted while a record is added or
 * changed.
 */
import { type OptionList } from '@/components/option-list/option-list';
import { type EnteredKind } from '@/components/record-form/entered-record';
import { type FormCounts } from '@/components/record-form/form-counts';
import { DrenchTreatment } from '@/records/drench-treatment';
import { listedOnce } from '@/records/herd-treatments/mob';

import { removeDrench } from './drench-actions';
import { drenches } from './drenches';

const drug = ['drug', 'otherDrugDetail'] as const;
const milkWithholding = ['milkingWithholdingPeriod', 'milkingWithholdingType', 'milkingFrequency'] as const;
/**
 * Spreads in the milk withholding fields, so that the drug's entry in `together` covers them too,
 * besides the entry they have of their own.
 */
const plan = [
  ...(['amountPerDose', 'numberOfDoses', 'treatmentInterval', 'method'] as const),
  ...milkWithholding,
  'meatWithholdingPeriod',
] as const;

export const drenchEntry: EnteredKind<DrenchTreatment> = {
  of: drenches,
  create: (farmId) => new DrenchTreatment(farmId),
  asks: ['mobName', 'animals', ...drug, ...plan, 'treatmentStartDate', 'administeredBy'],
  together: [[drug, [...drug, ...plan]], [milkWithholding], [['numberOfDoses', 'treatmentInterval']]],
  defaults: { administeredBy: 'Farm' },
  // Replaces the list on the record itself. `void` drops the assigned value, so nothing is
  // returned.
  complete: (drench) => void (drench.animals = listedOnce(drench.animals)),
  removal: removeDrench,
};

export const methodOptions: OptionList = {
  label: 'Method',
  name: 'method',
  rows: [['Oral', 'Pour-on']],
  required: true,
  defaultValue: 'Pour-on',
};

/**
 * Shared by both sets below, so a step `X` counts as `AddDrenchTreatment_X` even when an existing
 * record is changed.
 */
const screen: FormCounts['screen'] = (step) => `AddDrenchTreatment_${step}`;

export const countsOfNew: FormCounts = {
  start: ['AddDrenchStart', 'AddDrenchStarted'],
  next: 'AddDrenchNext',
  previous: 'AddDrenchPrevious',
  save: ['AddDrenchSave', 'AddDrenchCompleted'],
  cancel: ['AddDrenchAnimalsCancel', 'AddDrenchCancel'],
  screen,
};

export const countsOfChange: FormCounts = {
  start: ['EditDrenchStart', 'AddDrenchStarted'],
  next: 'EditDrenchNext',
  previous: 'EditDrenchPrevious',
  save: ['EditDrenchSave', 'AddDrenchCompleted'],
  cancel: ['EditDrenchAnimalsCancel', 'EditDrenchTreatmentCancel'],
  screen,
};
