/*
 * Drives the picker page through a host component with groups nested three deep, and compares the
 * visible rows after taps. The host keeps the groups in a signal, so that the test can replace the
 * list, and collects what is picked in an array. The steps build on one another: later
 * expectations depend on the folds that earlier taps left.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { tap } from '@/testing/fields';

import { type PickerGroup } from './picker-group';
import { PickerPageComponent } from './picker-page.component';

const option = (name: string) => ({ name, picked: name });

@Component({
  imports: [PickerPageComponent],
  template: `<app-picker-page title="FEEDS" [groups]="groups()" (picked)="picked.push($event)" />`,
})
class Page {
  readonly groups = signal<PickerGroup[]>([
    { heading: 'Yours', options: [option('Hay')] },
    {
      heading: 'All',
      groups: [
        {
          heading: 'Mill',
          isOpen: true,
          groups: [
            { heading: 'Dry', isOpen: false, options: [option('Barley')] },
            { heading: 'Wet', isOpen: true, text: 'All of these are yours', options: [option('Whey')] },
          ],
        },
        { heading: 'Port', isOpen: false, groups: [{ isOpen: false, options: [option('Maize')] }] },
      ],
    },
  ]);
  readonly picked: string[] = [];
}

it('folds groups within groups, and starts afresh with another list', async () => {
  TestBed.overrideComponent(PickerPageComponent, { remove: { imports: [PageHeaderComponent] } });
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const rows = () =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('.row')].map((row) => row.textContent.trim());

  // "Yours" and "All" are missing because `linesOf` makes rows only for what is inside a section.
  expect(rows()).toEqual(['Hay', 'Mill', 'Dry', 'Wet', 'All of these are yours', 'Whey', 'Port']);
  await tap(fixture, 'Mill');
  expect(rows()).toEqual(['Hay', 'Mill', 'Port']);
  // Closing Mill also closed its two parts, so Wet returns without its text and Whey.
  await tap(fixture, 'Mill');
  // The group inside Port has no heading to tap, so it counts as open despite `isOpen: false`.
  await tap(fixture, 'Port');
  expect(rows()).toEqual(['Hay', 'Mill', 'Dry', 'Wet', 'Port', 'Maize']);
  await tap(fixture, 'Maize');
  expect(fixture.componentInstance.picked).toEqual(['Maize']);

  // A new array of the same group objects is enough to forget the taps.
  fixture.componentInstance.groups.update((groups) => [...groups]);
  await fixture.whenStable();
  expect(rows()).toContain('Whey');
});
