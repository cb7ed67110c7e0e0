/*
 * Builds the detail page of an action: its stage, target date and priority, and a timeline of
 * milestones. Whether the action is completed decides the stage as well as the marks and the
 * number of milestones. The description is prepared separately, as markup.
 */
import { type Milestone } from '@/components/milestones/milestones.component';
import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { milestone } from '@/features/herd-treatments/timeline';
import { formatDate } from '@/core/dates/format';
import { dayOf, type Moment } from '@/core/dates/time';
import { fromHtml } from '@/core/texts/from-html';
import { joined, linked, type Markup } from '@/core/texts/markup';
import { type FepAction } from '@/records/fep-action';

import { priorityPicture, priorityText, targetDay } from './fep-action-texts';
import { isCompleted } from './fep-actions';

export function fepActionPage(action: FepAction): RecordDetail<FepAction> {
  const priority = joined([priorityPicture(action), priorityText(action)], ' ');
  return {
    standing: { stages: ['To Do', 'Completed'], at: isCompleted(action) ? 2 : 0 },
    facts: [{ 'Target Date': targetDay(action), Priority: priority }],
    milestones: fepActionMilestones(action),
  };
}

/** May contain HTML and line breaks. */
export function fepActionDescription({ description }: FepAction): Markup {
  // Line breaks become tags before the text is read as HTML, where plain ones would count as mere
  // spaces. "\r\n" gives one break, not two.
  return linked(fromHtml((description ?? '').replace(/\r?\n/g, '<br>')));
}

export function fepActionMilestones(action: FepAction): Milestone[] {
  const { createdDate, targetCompletionDate: target, completionDate: end, completedBy } = action;
  // The target date is checked off together with the action, even if it was missed.
  const mark = isCompleted(action) ? 'checked' : 'static';
  const created = milestone('checked', 'Created', longDay(createdDate));
  const due = milestone(mark, 'Target Date', longDay(target) || 'No Target Date Set');
  // An open action ends with its target date, whatever its completion fields hold.
  if (!isCompleted(action)) return [created, due];

  const by = completedBy ? `Completed By ${completedBy}` : '';
  const completed = milestone(mark, 'Completed', longDay(end) || 'No Completion Date Set', by);
  // Compares with the day of the target, so work finished later on that same day is not early.
  // Finished on 9 June with a target of 10 June, the action shows its completion before the
  // target. Without a target, completion comes first too; without a completion date it comes last.
  const isEarly = end && (!target || dayOf(target) > end);
  return isEarly ? [created, completed, due] : [created, due, completed];
}

function longDay(time: Moment | null | undefined): string {
  return formatDate(time, 'dddd D MMM YYYY');
}
