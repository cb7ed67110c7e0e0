/*
 * Walks one service through two users and a logout, to show that a saved order belongs to the user
 * who chose it and that saving needs a session. The steps build on each other, so their order
 * matters.
 */
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type PaddockSortPreferences } from './paddock-order';
import { UserPreferencesService } from './user-preferences.service';

const byName: PaddockSortPreferences = { sortType: 'paddock-name', ascending: true };
const latest: PaddockSortPreferences = { sortType: 'last-grazed', ascending: false };

it('keeps for each user the order of their paddocks', async () => {
  await emptyDevice();
  const preferences = TestBed.inject(UserPreferencesService);
  const news = vi.fn();
  TestBed.inject(EventService).subscribe('paddockSortPreferences:updated', news);

  await signIn([], 7);
  expect(await preferences.loadPaddockSortPreferences()).toEqual(byName);
  await preferences.setPaddockSortPreferences(latest);
  expect(await preferences.loadPaddockSortPreferences()).toEqual(latest);
  await signIn([], 8);
  // User 8 still gets the default, though user 7 has just saved another order.
  expect(await preferences.loadPaddockSortPreferences()).toEqual(byName);

  await TestBed.inject(UserSessionService).logout(false, null, false);
  await preferences.setPaddockSortPreferences(latest);
  expect(await preferences.loadPaddockSortPreferences()).toEqual(byName);
  // Three loads, one save and one save after logout ran before this, and only the signed-in save
  // may publish.
  expect(news).toHaveBeenCalledOnce();
});
