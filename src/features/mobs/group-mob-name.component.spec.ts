import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { NavigationService } from '@/navigation/navigation.service';
import { field, type } from '@/testing/fields';

import { GroupMobNameComponent } from './group-mob-name.component';

@Component({
  imports: [GroupMobNameComponent],
  template: `<app-group-mob-name [value]="name()" (valueChange)="take($event)" />`,
})
class Page {
  readonly name = signal('Herd A');
  readonly reports: string[] = [];

  take(name: string) {
    this.reports.push(name);
    this.name.set(name);
  }
}

async function open() {
  let taps = performance.now();
  const ask = vi.fn(async (): Promise<string | undefined> => undefined);
  TestBed.configureTestingModule({ providers: [{ provide: NavigationService, useValue: { ask } }] });
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const { reports } = fixture.componentInstance;
  const pick = async (name: string) => {
    reports.length = 0;
    ask.mockResolvedValueOnce(name);
    // Taps that follow this fast are taken for one.
    vi.spyOn(performance, 'now').mockReturnValueOnce((taps += 1000));
    field(fixture, 'Group/Mob Name')?.click();
    await fixture.whenStable();
    return reports;
  };
  return { fixture, reports, ask, pick };
}

it('shows the stored name and opens the picker once for one touch', async () => {
  const { fixture, reports, ask } = await open();
  const shown = field(fixture, 'Group/Mob Name');
  expect(shown?.value).toBe('Herd A');
  expect(reports).toEqual([]);
  shown?.dispatchEvent(new Event('focus'));
  shown?.click();
  expect(ask.mock.calls).toEqual([['MobNamePage', { selectedMobName: 'Herd A' }]]);
});

it('asks for a new name, and reports only names that a record may bear', async () => {
  const { fixture, reports, pick } = await open();
  expect(field(fixture, 'Description')).toBeUndefined();
  expect(await pick('')).toEqual(['']);
  expect(field(fixture, 'Group/Mob Name')?.value).toBe('New (Enter description below)');

  await type(fixture, 'Description', 'Cr');
  expect(reports.slice(1)).toEqual(['C', 'Cr']);
  expect(await pick('')).toEqual([]);
  expect(field(fixture, 'Description')?.value).toBe('Cr');

  expect(await pick('Heifers')).toEqual(['Heifers']);
  expect(field(fixture, 'Description')).toBeUndefined();
  expect(await pick('')).toEqual(['']);
  expect(await pick('New')).toEqual(['New']);
  expect(field(fixture, 'Description')).toBeUndefined();
});
