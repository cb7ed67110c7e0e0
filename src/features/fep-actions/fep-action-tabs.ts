import {
  folding,
  headingOver,
  orElse,
  type RecordRow,
  type RecordSection,
  type RecordTab,
  section,
  tab,
  withoutHeading,
} from '@/components/record-list/record-tabs';
import { type Now } from '@/core/dates/time';
import { split } from '@/core/lists/split';
import { joined } from '@/core/texts/markup';
import { type FepAction } from '@/records/fep-action';

import { completionDay, priorityPicture, priorityText, targetDay } from './fep-action-texts';
import {
  getCompletedActionsAndRecommendations,
  getTodoTodayActionsAndRecommendations,
  getTodoUpcomingActionsAndRecommendations,
  isAction,
  isCompleted,
} from './fep-actions';

export function fepActionTabs(actions: readonly FepAction[], now: Now): RecordTab<FepAction>[] {
  const today = getTodoTodayActionsAndRecommendations(actions, now);
  const upcoming = getTodoUpcomingActionsAndRecommendations(actions, now);
  const todo =
    today.length + upcoming.length
      ? [
          headingOver<FepAction>('Today'),
          ...groups('today', today),
          headingOver<FepAction>('Upcoming', upcoming.length),
          ...groups('upcoming', upcoming),
        ]
      : [orElse(withoutHeading<FepAction>([], row), nothingTodo)];
  return [
    tab('ToDo', ...todo)
      .labelled('To Do')
      .badged(today.length),
    tab('Completed', withoutHeading(getCompletedActionsAndRecommendations(actions), row)),
  ];
}

const nothingTodo = 'Any outstanding actions from a Kovari Farm Environment Plan (FEP) will show here.';

function groups(when: string, todo: readonly FepAction[]): RecordSection<FepAction>[] {
  const [actions, recommendations] = split(todo, isAction);
  return [
    folding(`actions ${when}`, section('Actions (To achieve GFP)', actions, row)),
    folding(`recommendations ${when}`, section('Recommendations', recommendations, row)),
  ];
}

function row(action: FepAction): RecordRow<FepAction> {
  const priority = priorityPicture(action, `Priority ${priorityText(action)}`);
  const date = isCompleted(action)
    ? ['Completed', completionDay(action)]
    : ['Target Date', targetDay(action)];
  return { name: action.actionName, detail: joined([priority, ...date], ' ') };
}
