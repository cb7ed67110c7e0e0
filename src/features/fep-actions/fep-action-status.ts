import { type Day } from '@/core/dates/time';
import { type RecordChange } from '@/actions/record-action';
import { type FepAction } from '@/records/fep-action';

import { fepActions, isCompleted, isTodo } from './fep-actions';

declare module '@/navigation/modals' {
  interface Modals {
    UpdateFepActionStatusModalPage: {
      params: { fepActionName: string };
      result: { choice: 'Confirm'; completionDate: Day; completedBy: string };
    };
  }
}

export const completeAction: RecordChange<FepAction, 'UpdateFepActionStatusModalPage'> = {
  of: fepActions,
  ifRefused: 'drop',
  label: () => 'Complete',
  counts: {
    asked: ['FepActionCompleteStarted'],
    confirmed: ['FepActionCompleteUpdated'],
    declined: ['FepActionCompleteCancel'],
  },
  appliesTo: isTodo,
  asks: ([{ actionName }]) => ['UpdateFepActionStatusModalPage', { fepActionName: actionName }, 'secondary'],
  change: (action, { completionDate, completedBy }) =>
    void Object.assign(action, { sourceStatus: 'Completed', completionDate, completedBy }),
};

/** The question names the user who saved the action last, if known. */
export function reopenAction(
  nameOfUser: (id: number) => string,
): RecordChange<FepAction, 'ConfirmModalPage'> {
  return {
    of: fepActions,
    ifRefused: 'drop',
    label: () => 'Re-open',
    tone: 'secondary',
    counts: {
      asked: ['FepActionReopenStarted'],
      confirmed: ['FepActionReopenUpdated'],
      declined: ['FepActionReopenCancel'],
    },
    appliesTo: isCompleted,
    asks([{ lastUpdatedUser }]) {
      const name = lastUpdatedUser && nameOfUser(lastUpdatedUser);
      const completed = name ? `completed by ${name}` : 'completed';
      return [
        'ConfirmModalPage',
        {
          modalTitle: 'RE-OPEN',
          modalMessage: `This action has already been ${completed}. Are you sure you wish to re-open it?`,
          confirmText: 'Re-Open',
          cancelText: 'No, I want to keep it as Completed',
        },
        'danger',
      ];
    },
    change: (action) =>
      void Object.assign(action, { sourceStatus: 'Open', completionDate: null, completedBy: null }),
  };
}
