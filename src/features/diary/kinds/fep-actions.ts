/*
 * Describes FEP actions and recommendations for the timeline, the dial and a single to-do, which
 * has those for today and the upcoming ones picked separately.
 */
import { amount } from '@/core/texts/amount';
import { targetDay } from '@/features/fep-actions/fep-action-texts';
import {
  fepActions as screens,
  getTodoTodayActionsAndRecommendations,
  getTodoUpcomingActionsAndRecommendations,
  isAction,
} from '@/features/fep-actions/fep-actions';
import { wayTo } from '@/navigation/way-to';
import { type FepAction } from '@/records/fep-action';

import { type DiaryKind } from '../diary-kind';

/** Only the server makes them, so they aren't in the menus. */
export const fepActions: DiaryKind<FepAction> = {
  name: 'FEP Actions',
  listPage: 'FepActionsListPage',
  of: screens,
  timeline: {
    title: ({ actionName }) => actionName,
    status: ({ sourceStatus }) => sourceStatus,
  },
  dial: { order: 11, title: 'FEP Actions' },
  todos: [
    {
      order: 11,
      opens: wayTo('FepActionsListPage'),
      today: getTodoTodayActionsAndRecommendations,
      upcoming: getTodoUpcomingActionsAndRecommendations,
      // Needs at least one record, as it reads the first one's target day. For "Next Target Date"
      // to hold, the records must come with the earliest first. One action among recommendations
      // is enough for the title to say "FEP Action".
      describe: (actions) => ({
        count: actions.length,
        title: `${amount(actions.length, actions.some(isAction) ? 'FEP Action' : 'FEP Recommendation')} to Complete`,
        subtitle: `${actions.length > 1 ? 'Next Target Date' : 'Target Date'}: ${targetDay(actions[0])}`,
      }),
    },
  ],
};
