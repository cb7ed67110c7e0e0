/*
 * A page with four tabs but only three counts collects the reported labels. The test reads the
 * selection from the rendered tabs.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ToolbarTabsComponent } from './toolbar-tabs.component';

@Component({
  imports: [ToolbarTabsComponent],
  template: `
    <app-toolbar-tabs
      [tabLabels]="['To Do', 'Later', 'Completed', 'All']"
      [tabBadgeCounts]="[99, 0, 100]"
      (tabSelected)="chosen.push($event)"
    />
  `,
})
class Page {
  readonly chosen: string[] = [];
}

it('starts with the first tab, and reports each tap', async () => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const tabs = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[role=tab]')];
  const selected = () =>
    tabs.filter((tab) => tab.ariaSelected === 'true').map((tab) => tab.textContent.trim());
  // A count of 0 shows no badge, 100 is cut to "99+", and "All" has no count at its position.
  expect(tabs.map((tab) => tab.textContent.trim())).toEqual(['To Do 99', 'Later', 'Completed 99+', 'All']);
  expect(selected()).toEqual(['To Do 99']);
  // The second tap leaves the selection as it is, but has to be reported again.
  tabs[1].click();
  tabs[1].click();
  await fixture.whenStable();
  expect(selected()).toEqual(['Later']);
  expect(fixture.componentInstance.chosen).toEqual(['Later', 'Later']);
});
