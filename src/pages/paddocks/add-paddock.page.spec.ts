/*
 * Checks that "Save and Add Another" on an empty form moves the focus to the label of the name
 * field, then can't be used until a name is typed.
 */
import { canUse, field, tap, type } from '@/testing/fields';
import { FormPage } from '@/testing/form-page';

import { AddPaddockPage } from './add-paddock.page';

it('leads to the missing name when another paddock is asked for too early', async () => {
  const { fixture } = await FormPage.open(AddPaddockPage);
  await tap(fixture, 'Save and Add Another');
  expect(document.activeElement).toBe(field(fixture, 'Number/Name')!.closest('label'));
  expect(canUse(fixture, 'Save and Add Another')).toBe(false);

  await type(fixture, 'Number/Name', 'North');
  expect(canUse(fixture, 'Save and Add Another')).toBe(true);
});
