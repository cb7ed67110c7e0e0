import { dayOf, type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type FepAction } from '@/records/fep-action';

export const fepActions: RecordScreens<FepAction> = {
  listName: 'fepActions',
  detailPage: (action) => wayTo('FepActionDetailPage', { action }),
};

type Actions = readonly FepAction[];

export function isCompleted({ sourceStatus }: FepAction): boolean {
  return sourceStatus === 'Completed';
}

/** Everything without a good farming practice is only a recommendation. */
export function isAction({ goodFarmingPracticeDescription }: FepAction): boolean {
  return !!goodFarmingPracticeDescription;
}

/** Due today or late, longest overdue first. */
export function getTodoTodayActionsAndRecommendations(actions: Actions, now: Now): FepAction[] {
  return inOrder(actions.filter((action) => isTodo(action) && isDue(action, now)));
}

/** Due later, followed by those without a date. */
export function getTodoUpcomingActionsAndRecommendations(actions: Actions, now: Now): FepAction[] {
  return inOrder(actions.filter((action) => isTodo(action) && !isDue(action, now)));
}

/** Latest first. */
export function getCompletedActionsAndRecommendations(actions: Actions): FepAction[] {
  return sortedBy(actions.filter(isCompleted), ({ completionDate, actionName }) => [
    -(completionDate || 0),
    spelling(actionName),
  ]);
}

/** Any status but the final ones, also ones that the app doesn't know. */
export function isTodo({ sourceStatus }: FepAction): boolean {
  return !['Completed', 'Cancelled'].includes(sourceStatus);
}

function isDue({ targetCompletionDate }: FepAction, now: Now) {
  return !!targetCompletionDate && targetCompletionDate < now.tomorrow;
}

function inOrder(actions: Actions) {
  return sortedBy(actions, ({ targetCompletionDate, actionName }) => [
    targetCompletionDate ? dayOf(targetCompletionDate) : Infinity,
    spelling(actionName),
  ]);
}

/** For sorting without regard to capitals and macrons. */
function spelling(name: string) {
  return name.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
}
