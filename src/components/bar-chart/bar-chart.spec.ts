/*
 * Renders both bar charts in one host page and checks them through real clicks and the resulting
 * DOM. Both charts push what they report into the same `selected` list, so its order and length
 * show which taps were reported. The last cases check the month columns and call the tick
 * calculation directly, without a tap.
 */
import { Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { HorizontalBarChartComponent } from './horizontal-bar-chart.component';
import { wholeNumberTicks } from './ticks';
import { VerticalBarChartComponent } from './vertical-bar-chart.component';

@Component({
  imports: [HorizontalBarChartComponent, VerticalBarChartComponent],
  template: `
    <app-horizontal-bar-chart
      [labels]="labels()"
      [data]="data()"
      [timestampOfLastRangeChange]="rangeChange()"
      (onSelectBar)="selected.push($event)"
    />
    <app-vertical-bar-chart [timestamps]="months" [data]="[2, 5]" (onSelectBar)="selected.push($event)" />
  `,
})
class Page {
  /**
   * The second name has exactly 15 characters and stays whole; the third has 17 and is cut to 15
   * plus two dots, which still tells the two apart.
   */
  readonly labels = signal(['Mastitis', 'Milk Fever (all', 'Milk Fever (all!)']);
  readonly data = signal([14, 9, 4]);
  readonly rangeChange = signal(1);
  /** March and May on the farm, both still the month before in Greenwich. */
  readonly months = [String(Date.parse('2026-03-01T00:00+13:00')), Date.parse('2026-05-01T00:00+12:00')];
  /**
   * An `undefined` entry counts too: it is the report of a tap beside the bars.
   */
  readonly selected: unknown[] = [];
}

let fixture: ComponentFixture<Page>;
beforeEach(async () => {
  fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
});
const element = (selector: string) =>
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector)!;
const bar = (chart: 'horizontal' | 'vertical', index: number) =>
  element(`app-${chart}-bar-chart [data-bar="${index}"]`);
const isGrey = (index: number) => bar('horizontal', index).classList.contains('off');

it('greys the other bars until one taps beside them or the chart shows something else', async () => {
  const { componentInstance: page } = fixture;
  const tap = async (target: HTMLElement) => {
    target.click();
    await fixture.whenStable();
  };
  // The tap lands on the coloured `i` inside `.room`, which counts as the bar, whereas `.room`
  // itself counts as the empty space beside it.
  await tap(bar('horizontal', 2).querySelector('i')!);
  expect(page.selected.at(-1)).toEqual({ index: 2, associatedKey: 'Milk Fever (all!)', value: 4 });
  expect([0, 1, 2].map(isGrey)).toEqual([true, true, false]);

  await tap(bar('horizontal', 2).querySelector<HTMLElement>('.room')!);
  expect(page.selected.at(-1)).toBeUndefined();
  expect([0, 1, 2].map(isGrey)).toEqual([false, false, false]);

  await tap(bar('horizontal', 0));
  // A new array with the same numbers: the selection is compared by content, so it has to survive.
  page.data.set([14, 9, 4]);
  await fixture.whenStable();
  expect(isGrey(1)).toBe(true);
  // Labels and data stay the same here, so the changed timestamp alone clears the selection.
  page.rangeChange.set(2);
  await fixture.whenStable();
  expect(isGrey(1)).toBe(false);
  // Three taps, three reports: clearing the selection through new input reports nothing.
  expect(page.selected).toHaveLength(3);
});

it('shortens long names as long as they can be told apart', async () => {
  const names = () => [0, 1, 2].map((index) => bar('horizontal', index).querySelector('span')!.textContent);
  expect(names()).toEqual(['Mastitis', 'Milk Fever (all', 'Milk Fever (all..']);
  // Spring and Sprint would both become "Harrowvale Spri..", so they stay in full, while Autumn is
  // still shortened.
  fixture.componentInstance.labels.set(['Harrowvale Spring', 'Harrowvale Sprint', 'Harrowvale Autumn']);
  await fixture.whenStable();
  expect(names()).toEqual(['Harrowvale Spring', 'Harrowvale Sprint', 'Harrowvale Autu..']);
});

it('puts each month in its place and reports it as it was given', () => {
  const { months, selected } = fixture.componentInstance;
  // Column 1 belongs to the axis, so March starts in column 2. April has no bar but keeps column
  // 3, which puts May in column 4.
  expect(
    [0, 1].map((index) => [bar('vertical', index).ariaLabel, bar('vertical', index).style.gridColumn]),
  ).toEqual([
    ['Mar: 2', '2'],
    ['May: 5', '4'],
  ]);
  bar('vertical', 0).click();
  // The key comes back as the string that was passed in, while `t` holds the same moment as a
  // number.
  expect(selected).toEqual([{ index: 0, associatedKey: months[0], value: { t: Number(months[0]), y: 2 } }]);
});

it.each([
  [0, [0, 1]],
  [3, [0, 1, 2, 3]],
  [7, [0, 2, 4, 6, 8]],
  [38, [0, 10, 20, 30, 40]],
  [1100, [0, 500, 1000, 1500]],
])('counts up to %i in whole steps', (most, expected) => {
  // For 38 the step grows from 1 through 2 and 5 to 10, as five steps of 5 reach only 25; four
  // steps of 10 then end at 40. For 0 there is still one step, so the axis has a height.
  expect(wholeNumberTicks(most)).toEqual(expected);
});
