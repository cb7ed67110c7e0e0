/*
 * Defines how teat salve treatments are listed, shown, edited, ended and removed. A treatment has
 * two stages: `recordLastUse` sets its last date and status together, and tabs and page read their
 * stage and dates from the record. The start may never lie after the last use, which both that
 * action and the form's `tidy` ensure through `beginBy`. The remaining functions decide when the
 * form's steps are complete and translate units between picker and record.
 */
import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { compareByLetter } from '@/core/lists/natural-order';
import { chosenText } from '@/core/texts/chosen';
import { type FormDefinition } from '@/components/record-form/form-definition';
import { type RecordTab, tab, withoutHeading } from '@/components/record-list/record-tabs';
import { milestone } from '@/features/herd-treatments/timeline';
import { formatDate } from '@/core/dates/format';
import { type HalfDay } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { askForHalfDay } from '@/actions/ask-for-half-day';
import { type RecordChange } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { wayTo } from '@/navigation/way-to';
import { beginBy, earliestDay } from '@/records/herd-treatments/doses';
import { isTreating } from '@/records/herd-treatments/herd-treatment';
import { isClosed } from '@/records/herd-treatments/stages';
import { TeatSalveTreatment } from '@/records/teat-salve-treatment';

import { standingOf } from './mob-page';
import { amountPerCow, mobDrugText, listedDate } from './mob-texts';
import { teatSalves } from './screens';

export const recordLastUse: RecordChange<TeatSalveTreatment, 'ConfirmModalPage'> = {
  of: teatSalves,
  ifRefused: 'keep',
  label: () => 'Record Last Used Date',
  appliesTo: isTreating,
  // The question names the first mob only, so it is meant for a single record.
  asks: ([mob], now) => [
    'ConfirmModalPage',
    {
      modalTitle: 'LAST USED',
      modalMessage: `When was this product last used for ${mob.mobName}?`,
      confirmText: 'Complete',
      cancelText: `No, I want to continue ${mobDrugText(mob)}`,
      ...askForHalfDay(undefined, earliestDay(mob, now), now),
    },
    'secondary',
  ],
  change(mob, { timestamp }) {
    // The cast relies on `askForHalfDay`, which sets the dialog up to choose a half day.
    mob.lastTreatmentDate = timestamp as HalfDay;
    // A treatment may end before its planned start. With a start of 8 Jun AM and a last use of 5
    // Jun AM, the start becomes 5 Jun AM too.
    beginBy(mob, mob.lastTreatmentDate);
    mob.status = 'Completed';
  },
};

export const removeTeatSalve = removal<TeatSalveTreatment>({ of: teatSalves }, ({ mobName }) => ({
  modalMessage: `This will remove the record completely for "${mobName}". Do you wish to continue?`,
  cancelText: 'No, I want treatment to remain',
}));

export function teatSalveTabs(mobs: readonly TeatSalveTreatment[]): RecordTab<TeatSalveTreatment>[] {
  // Sorted once for both tabs, as filtering keeps the order. Completed mobs therefore also follow
  // their first use, not their last.
  const inOrder = sortedBy(mobs, ({ treatmentStartDate }) => [treatmentStartDate]);
  const current = inOrder.filter(isTreating);
  const row = (mob: TeatSalveTreatment, state: string) => ({
    name: mob.mobName,
    detail: reasonText(mob),
    summary: productText(mob),
    state,
    before: [removeTeatSalve],
  });
  return [
    tab(
      'Current',
      withoutHeading(current, (mob) => row(mob, `From ${formatDate(mob.treatmentStartDate, 'D/M/YYYY A')}`)),
    )
      .badged(current.length)
      .noted(
        'Please record your use of ointments, teat salves and sprays, and oral powders here.',
        'You are required to record all animal treatments regardless of whether a milk withholding period applies.',
      ),
    tab(
      'Completed',
      withoutHeading(inOrder.filter(isClosed), (mob) => {
        // First and last use without the half day, as in "3/6/2024 - 10/6/2024".
        const dates = [mob.treatmentStartDate, mob.lastTreatmentDate];
        return row(mob, dates.map((date) => formatDate(date, 'D/M/YYYY')).join(' - '));
      }),
    ),
  ];
}

export function teatSalvePage(mob: TeatSalveTreatment): RecordDetail<TeatSalveTreatment> {
  const { lastTreatmentDate } = mob;
  const form = wayTo('AddTeatSalveTreatmentPage', { treatment: mob });
  // Without a `release` there is no withholding stage: a mob that is no longer treating stands at
  // 2, past both stages.
  const standing = standingOf(mob, {
    stages: ['Current', 'Completed'],
    treating: { otherActions: [recordLastUse] },
    form,
  });
  // `standingOf` leaves out `editedOn` after the end. Setting it again keeps a completed treatment
  // editable, for instance to correct its dates.
  return {
    standing: { ...standing, editedOn: form },
    facts: [
      { 'Reason for Use': reasonText(mob) },
      { Product: mobDrugText(mob) },
      { 'Amount per Cow': amountPerCow(mob) || undefined },
    ],
    milestones: [
      milestone('checked', 'First Used', listedDate(mob.treatmentStartDate)),
      milestone(
        lastTreatmentDate ? 'checked' : 'none',
        'Last Used',
        lastTreatmentDate ? listedDate(lastTreatmentDate) : 'TBD',
      ),
    ],
  };
}

/**
 * These groups are spread into `fieldNames`. `as const` keeps the literal names, so the compiler
 * can check them against the record's fields.
 */
const reason = ['reasonForUse', 'otherReasonForUse'] as const;
const product = ['drug', 'otherDrugDetail'] as const;
const amount = ['amountPerDose', 'treatmentAmountType'] as const;

export const teatSalveForm = {
  of: teatSalves,
  create: (farmId) => new TeatSalveTreatment(farmId),
  fieldNames: ['mobName', ...reason, ...product, ...amount, 'treatmentStartDate'],
  defaults: ({ halfDay }) => ({ treatmentStartDate: halfDay }),
  tidy(mob) {
    // An emptied amount or 0 is stored as `null`, in line with `isUseComplete`, which takes both
    // for no amount.
    mob.amountPerDose ||= null;
    // The treatment may have been ended while the form was open.
    if (mob.lastTreatmentDate) beginBy(mob, mob.lastTreatmentDate);
  },
  removal: removeTeatSalve,
} satisfies FormDefinition<TeatSalveTreatment>;

type Answers = Partial<TeatSalveTreatment>;

export function isReasonComplete({ mobName, reasonForUse, otherReasonForUse }: Answers): boolean {
  const name = reasonForUse?.name;
  // For "Other" the user's own words must be filled in; the picked name alone is not enough.
  // Trimming makes a text of spaces count as empty.
  return !!mobName?.trim() && !!(name === 'Other' ? otherReasonForUse : name)?.trim();
}

/** The amount is optional, but amount and unit need each other. */
export function isUseComplete(answers: Answers): boolean {
  const { drug, otherDrugDetail, amountPerDose, treatmentAmountType } = answers;
  const isGiven = !!(drug?.name === 'Other' ? otherDrugDetail : drug?.name);
  // True if both are there or both are missing. 2 with 'Tube(s)' compares true with true; 2 with
  // 'drops' compares true with false, since an unknown unit has no text.
  return isGiven && !!amountPerDose === !!doseUnitText(treatmentAmountType);
}

/** As the picker shows them. Records have "Tube(s)" for "tube". */
export const doseUnits = ['bag', 'cap', 'gram', 'mg', 'ml', 'tab', 'tube'];

/**
 * From the picker's text to the record's: 'tube' becomes 'Tube(s)', and 'ml' stays 'ml'.
 */
export function doseUnitOf(text: string): string {
  return text === 'tube' ? 'Tube(s)' : text;
}

/**
 * The way back, by finding the text whose record form equals `unit`. A missing or unknown unit
 * gives `undefined`, and so does a bare 'tube', because records spell it 'Tube(s)'.
 */
export function doseUnitText(unit: string | null | undefined): string | undefined {
  return doseUnits.find((text) => doseUnitOf(text) === unit);
}

/** Alphabetically, with "Other" at the end. */
export function reasonNames(reasons: readonly { name: string }[]): string[] {
  // `map` makes a new array, so sorting in place leaves the caller's list as it was.
  const names = reasons.map(({ name }) => name).sort(compareByLetter);
  // The second sort must keep the order of equal keys: all names but "Other" have 0 and stay
  // alphabetical, while "Other" has 1 and moves behind them.
  return sortedBy(names, (name) => [name === 'Other' ? 1 : 0]);
}

function reasonText({ reasonForUse, otherReasonForUse }: TeatSalveTreatment): string {
  return chosenText(reasonForUse, otherReasonForUse);
}

/** "2 tubes of Softudder", or the user's own words. */
function productText(mob: TeatSalveTreatment): string {
  // The user's own words stand without the amount: 2 tubes of "Lanolin" are listed as "Lanolin".
  if (mob.drug.name === 'Other' && mob.otherDrugDetail) return mob.otherDrugDetail;
  // Without an amount only the drug's name is left, and no " of ".
  return [amountPerCow(mob), mob.drug.name].filter(Boolean).join(' of ');
}
