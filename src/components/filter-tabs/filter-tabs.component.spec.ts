/*
 * Draws the tabs with fixed inputs and checks their texts, the selected state for screen readers,
 * and the value that a tap reports.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { FilterTabsComponent } from './filter-tabs.component';

it('says which tab is selected and how much is in each, and reports a tap', async () => {
  // The counts sit on the edges of the badge's rules: 99 is still written out, 100 becomes "99+",
  // and both 0 and a missing count leave the label alone.
  const tabs = [
    { value: 'todo', label: 'To Do', count: 99 },
    { value: 'later', label: 'Later', count: 0 },
    { value: 'completed', label: 'Completed', count: 100 },
    { value: 'all', label: 'All' },
  ];
  const tapped: unknown[] = [];
  const fixture = TestBed.createComponent(FilterTabsComponent, {
    bindings: [
      inputBinding('tabs', () => tabs),
      inputBinding('selected', () => 'later'),
      outputBinding('tabSelected', (value) => tapped.push(value)),
    ],
  });
  await fixture.whenStable();
  const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[role=tab]')];
  expect(buttons.map((button) => button.textContent.trim())).toEqual([
    'To Do 99',
    'Later',
    'Completed 99+',
    'All',
  ]);
  expect(buttons.map((button) => button.ariaSelected)).toEqual(['false', 'true', 'false', 'false']);
  // `selected` is bound to a constant, so the tap only reports.
  buttons[2].click();
  expect(tapped).toEqual(['completed']);
});
