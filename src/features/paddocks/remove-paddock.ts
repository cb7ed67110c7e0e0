/*
 * Sets up the removal of a paddock from its list, with a confirmation that tells the user their
 * existing applications will remain.
 */
import { markup } from '@/core/texts/markup';
import { removal } from '@/actions/removal';
import { type Paddock } from '@/records/paddock';

import { paddocks } from './screens';

export const removePaddock = removal<Paddock>({ of: paddocks, ifRefused: 'drop' }, () => ({
  modalMessage: markup`This will remove this paddock. You will no longer be able to use it or view it’s history. Your existing applications will remain. <br><br>Do you wish to remove it?`,
  confirmText: 'Remove Paddock',
  cancelText: 'Keep paddock in the list',
}));
