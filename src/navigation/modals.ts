import type { Day, HalfDay, Moment } from '@/core/dates/time';
import type { Message } from '@/core/texts/markup';
import type { TreatmentDose } from '@/records/herd-treatments/herd-treatment';

import type { PageName } from './page-names';

/** The colour of a dialog: red removes, blue asks or informs, green moves a record on. */
export type Tone = 'danger' | 'primary' | 'secondary';

/**
 * Parameters and result of each modal page. "Cancel", the cross and the back key all give the result `undefined`, which
 * means no. Only with `takesNo`, the "no" button has a result of its own. A feature adds its
 * own modal pages in a file that their openers import too:
 *
 *     declare module '@/navigation/modals' {
 *       interface Modals { UpsertDoseModalPage: { params: { dose: Dose }; result: Dose } }
 *     }
 */
export interface Modals {
  ConfirmModalPage: { params: Question; result: Answer };
  OkModalPage: { params: Notice; result: { choice: 'Ok' } };
  FatalErrorModalPage: { params: object; result: never };
  DatePickerModalPage: { params: MomentChoice; result: ChosenMoment };
  DateOnlyPickerModalPage: { params: DayChoice; result: ChosenMoment<Day> };
  NotesModalPage: {
    params: { notes?: string; maxLength: number };
    result: { applyChanges: true; updatedNotes: string };
  };
  UpsertDoseModalPage: { params: DoseQuestion; result: { choice: 'Confirm'; dosage: TreatmentDose } };
}

export type ModalName = keyof Modals & PageName;

export interface Question {
  modalTitle?: string;
  modalMessage?: Message;
  confirmText?: string;
  cancelText?: string;
  /** Asks for a date too, with its half of the day unless `showAmPm` is false. */
  showDate?: boolean;
  showAmPm?: boolean;
  /** "YYYY-MM-DD" */
  dateString?: string;
  /** The same, or a half-day where the morning of that day is too early. */
  minDate?: string | HalfDay;
  maxDate?: string;
  selectedAmPm?: 'am' | 'pm';
  showThreeTitter?: boolean;
  /** A proposed date that is the present moves on while the dialog is open, but no further than to this half-day. */
  expected?: HalfDay;
  /** The date was only planned. Once it is over, it isn't filled in any more: it may have been done just now. */
  isPlannedDate?: boolean;
  /** Tapping `cancelText` has the result `{ choice: 'No' }`. */
  takesNo?: boolean;
}

export interface Answer {
  choice: 'Confirm' | 'No';
  /** Only when a date was asked for. */
  timestamp?: Moment;
  /** Only when it was asked for. */
  isThreeTitter?: 'Yes' | 'No';
}

export interface DoseQuestion {
  /** The cows or the mob. */
  treatmentItemName: string;
  /** What follows "Give" on the button. */
  doseButtonText: string;
  /** When the dose was planned. */
  date?: HalfDay;
  minDate?: HalfDay;
  /** Half-days that have a dose. */
  dosed?: readonly HalfDay[];
}

export interface Notice {
  modalTitle?: string;
  modalMessage?: string;
  okText?: string;
}

export interface DayChoice {
  label?: string;
  timestamp?: Moment;
  /** 0 or nothing: as early, as late as one likes. */
  minTime?: Moment;
  maxTime?: Moment;
}

export interface MomentChoice extends DayChoice {
  /** The day to open on when nothing was chosen yet. */
  defaultDayTimestamp?: Moment;
}

export interface ChosenMoment<T = Moment> {
  choice: 'Confirm';
  selectedTimestamp: T;
}

/** A modal page's way out: `inject<OpenModal<'NotesModalPage'>>(OpenModal).close(answer)`. */
export abstract class OpenModal<N extends ModalName = ModalName> {
  abstract close(answer?: Modals[N]['result']): Promise<void>;
}
