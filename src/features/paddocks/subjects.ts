import { type Subject } from '@/navigation/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type Paddock } from '@/records/paddock';

export const paddocks: Subject<Paddock> = {
  kind: 'FEED_OBJECT_PADDOCK',
  news: { removed: 'paddock:removed' },
  shownOn: (paddock) => wayTo('PaddockDetailPage', { paddock }),
};
