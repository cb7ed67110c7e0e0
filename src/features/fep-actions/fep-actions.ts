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

/** What serves a good farming practice has to be done; all else is a recommendation. */
export function isAction({ goodFarmingPracticeDescription }: FepAction): boolean {
  return !!goodFarmingPracticeDescription;
}

/** Today's and those that are late, the latest of them first. */
export function getTodoTodayActionsAndRecommendations(actions: Actions, now: Now): FepAction[] {
  return inOrder(actions.filter((action) => isTodo(action) && isDue(action, now)));
}

/** Those of later days, and after them those that have no target date. */
export function getTodoUpcomingActionsAndRecommendations(actions: Actions, now: Now): FepAction[] {
  return inOrder(actions.filter((action) => isTodo(action) && !isDue(action, now)));
}

/** The last one first. */
export function getCompletedActionsAndRecommendations(actions: Actions): FepAction[] {
  return sortedBy(actions.filter(isCompleted), ({ completionDate, actionName }) => [
    -(completionDate || 0),
    spelling(actionName),
  ]);
}

/** Whatever it is called, until somebody has ended it. */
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

/** Capitals and macrons don't count in an order of names. */
function spelling(name: string) {
  return name.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
}
