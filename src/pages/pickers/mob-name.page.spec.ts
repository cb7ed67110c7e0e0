/*
 * Tests the mob picker by way of a form field and the navigation, not on its own. `openPicker`
 * starts the app, opens a small form, taps its mob field and returns what the tests need to go on.
 * The service behind the list of names is replaced, so each test decides what loads or that
 * loading fails.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { GroupMobNameComponent } from '@/features/mobs/group-mob-name.component';
import { MobNameService } from '@/features/feeds/mob-name.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { field } from '@/testing/fields';
import { providePages, startTestApp } from '@/testing/pages';

import { MobNamePage } from './mob-name.page';

/**
 * At module level, so that the tests can read what the form received.
 */
const name = signal('');

@Component({
  selector: 'page-form',
  imports: [GroupMobNameComponent],
  template: `<app-group-mob-name [(value)]="name" />`,
})
class FormPage extends Page {
  protected readonly name = name;
}

async function openPicker(loadRecentlyUsedMobNames: () => Promise<string[]>) {
  // Set anew for each test, so that none inherits the name picked in the one before.
  name.set('Mob 2');
  TestBed.configureTestingModule({
    providers: [
      providePages({ AddFeedPage: { AddFeedPage: FormPage }, MobNamePage: { MobNamePage } }),
      { provide: MobNameService, useValue: { loadRecentlyUsedMobNames } },
    ],
  });
  const fixture = await startTestApp();
  const navigation = TestBed.inject(NavigationService);
  // A tap can start a page change, so the navigation must come to rest before the rendering is
  // awaited.
  const settled = async () => {
    await navigation.getActiveNavController().idle();
    await fixture.whenStable();
  };
  await navigation.push('AddFeedPage');
  field(fixture, 'Group/Mob Name')?.click();
  await settled();
  // A function, so that each call reads the rows as they are now.
  const rows = () => [...document.querySelectorAll<HTMLElement>('page-mob-name [role=radio]')];
  return { fixture, navigation, settled, rows };
}

it('marks the mob of the form, and brings back the one that is picked', async () => {
  const { fixture, navigation, settled, rows } = await openPicker(async () => ['Mob 2', 'Mob 10']);
  expect(rows().map((row) => [row.textContent.trim(), row.ariaChecked])).toEqual([
    ['Mob 2', 'true'],
    ['Mob 10', 'false'],
    ['New ...', 'false'],
  ]);
  rows()[1].click();
  await settled();
  // One page left means that the picker has closed and the form remains.
  expect(navigation.getActiveNavController().length()).toBe(1);
  expect(field(fixture, 'Group/Mob Name')?.value).toBe('Mob 10');
  expect(name()).toBe('Mob 10');
});

it('tells a mob called "New" from a new one', async () => {
  const { fixture, settled, rows } = await openPicker(async () => ['New']);
  rows()[0].click();
  await settled();
  // An ordinary name leaves the form without a "Description" field, even if it reads "New".
  expect([name(), field(fixture, 'Description')]).toEqual(['New', undefined]);
});

it('still takes a new name when the old ones cannot be read', async () => {
  // The page logs the failed load, which would otherwise clutter the test output.
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const { rows } = await openPicker(() => Promise.reject(new Error('storage')));
  expect(rows().map((row) => row.textContent.trim())).toEqual(['New ...']);
});
