/*
 * Checks how FEI values are graded with the default ranges, then how ranges from saved client
 * settings replace them. The service is injected before each test, once `emptyDevice` has
 * finished. The last test saves settings, publishes `feed:refreshed` and reads the outcome through
 * the service's public methods.
 */
import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { EventService } from '@/core/events/event.service';
import { SettingsService } from '@/server/settings/settings.service';
import { emptyDevice } from '@/testing/signed-in';

import { FeiService } from './fei.service';

let feiService: FeiService;

beforeEach(async () => {
  await emptyDevice();
  feiService = TestBed.inject(FeiService);
});

// -1 lies below each boundary and NaN compares false with all of them, so both fall back to the
// first grade. 20 is still D, as `maxBoundary` plays no part in grading.
it.each([
  [-1, 'A'],
  [7.49, 'A'],
  [7.5, 'B'],
  [9, 'B'],
  [9.01, 'C'],
  [11.01, 'D'],
  [20, 'D'],
  [NaN, 'A'],
  ['9', ''],
  [undefined, ''],
])('grades %s as %s', (value, grade) => expect(feiService.valueToLetter(value)).toBe(grade));

it('takes over the ranges that the server sends, and keeps them when it sends none', async () => {
  const download = async (settings: Record<string, unknown>) => {
    await TestBed.inject(SettingsService).saveSettings({ clientSettings: { [appConfig.appName]: settings } });
    TestBed.inject(EventService).publish('feed:refreshed');
  };
  const ranges = [
    { grade: 'Low', colour: '#9acd32', boundary: 0 },
    { grade: 'High', colour: '#d61100', boundary: 5 },
  ];
  await download({ feiConfig: { ranges, showDisclaimer: false } });
  await vi.waitFor(() => expect(feiService.valueToLetter(6)).toBe('High'));
  expect(feiService.showDisclaimer()).toBe(false);

  for (const settings of [{}, { feiConfig: {} }, { feiConfig: { ranges: [] } }]) await download(settings);
  // Publishing doesn't wait for the reload, so give it a turn of the event loop before checking
  // that nothing changed.
  await new Promise((resolve) => setTimeout(resolve));
  expect(feiService.getRanges()).toEqual(ranges);
});
