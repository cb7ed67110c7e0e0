/*
 * Checks what is particular to an iPhone: the status bar gets a text style but no colour, the
 * device texts carry the iOS prefixes, and the page height changes for a moment after a text field
 * loses the focus.
 */
import { TestBed } from '@angular/core/testing';

import { startOnPhone } from '@/testing/start-on-phone';

import { DeviceService } from './device.service';
import { KeyboardSizingService } from './keyboard-sizing.service';
import { StatusBarService } from './status-bar.service';

const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148';

describe('on an iPhone', () => {
  it('leaves the colour of the status bar to the page', async () => {
    const phone = await startOnPhone('ios');
    TestBed.inject(StatusBarService).updateStatusBar('#fff', 'darkText');
    await vi.waitFor(() => expect(phone.callsTo('StatusBar')).toEqual([{ style: 'LIGHT' }]));
    expect(TestBed.inject(DeviceService).getRegisterDeviceOsVersion()).toBe('iPhone OS.18.5');
    expect(TestBed.inject(DeviceService).getDeviceID()).toBe('iOS-3f1c9a77');
  });

  it('gives the page its full height back when a text field has closed the keyboard', () => {
    vi.useFakeTimers();
    // `initialize` adds its listener only if `isIOS12` holds, and the test relies on that being so
    // for this user agent.
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
    TestBed.inject(KeyboardSizingService).initialize();
    const heights = ['submit', 'text'].flatMap((type) => {
      const field = document.body.appendChild(Object.assign(document.createElement('input'), { type }));
      field.focus();
      field.blur();
      const during = document.documentElement.style.height;
      vi.advanceTimersByTime(80);
      return [during, document.documentElement.style.height];
    });
    // Two heights for each field, at the blur and 80 ms later. The submit button comes first,
    // while no earlier change could hide one of its own.
    expect(heights).toEqual(['', '', '100.1vh', '100vh']);
    vi.useRealTimers();
  });
});
