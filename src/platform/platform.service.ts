import { Injectable } from '@angular/core';

import { platformName } from './phone';

/** From this width on, Android too calls a device a tablet. */
const smallestTablet = 600;

/** The device that the app runs on: a phone or tablet, or a browser. */
@Injectable({ providedIn: 'root' })
export class PlatformService {
  constructor() {
    console.log(
      'PlatformService: ',
      JSON.stringify({ platform: platformName(), userAgent: navigator.userAgent }),
    );
  }

  isDevice(): boolean {
    return platformName() !== 'browser';
  }

  isBrowser(): boolean {
    return !this.isDevice();
  }

  isIOS(): boolean {
    return platformName() === 'ios';
  }

  isAndroid(): boolean {
    return platformName() === 'android';
  }

  isTablet(): boolean {
    return this.isDevice() && Math.min(screen.width, screen.height) >= smallestTablet;
  }

  /** iOS 12 or later. */
  isIOS12(): boolean {
    const version = / OS (\d+)_/.exec(navigator.userAgent)?.[1];
    return this.isIOS() && Number(version ?? 0) >= 12;
  }

  /** Requests by the phone itself aren't subject to the browser's rules for other origins (CORS). */
  useNativeHttp(): boolean {
    const native = this.isDevice() && (this.isIOS() || location.href.startsWith('http'));
    console.log(`PlatformService.useNativeHttp: ${platformName()} at ${location.origin}: ${native}`);
    return native;
  }
}
