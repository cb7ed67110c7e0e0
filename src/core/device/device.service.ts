/*
 * Describes the device in short texts, taken from the phone's device record if there is one and
 * otherwise made up for a browser. Each text is logged as it is handed out.
 */
import { inject, Injectable } from '@angular/core';

import { deviceRecord } from '@/platform/device-record';
import { PlatformService } from '@/platform/platform.service';

const notInBrowser = 'Browser-[N/A]';

@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly platformService = inject(PlatformService);

  /** Always the same on a phone, a new one on each call in a browser. */
  getDeviceID(): string {
    const platform = this.platformService.isIOS() ? 'iOS' : 'Android';
    // Without a record the id is random: 0.25 becomes "Browser-0025", as the point is replaced by
    // a zero.
    return logged(
      'getDeviceID',
      deviceRecord ? `${platform}-${deviceRecord.id}` : `Browser-${String(Math.random()).replace('.', '0')}`,
    );
  }

  getDeviceOSVersion(): string {
    return logged('getDeviceOSVersion', deviceRecord?.osVersion ?? notInBrowser);
  }

  getRegisterDeviceOsVersion(): string {
    const prefix = this.platformService.isAndroid() ? 'android.' : 'iPhone OS.';
    // This logs twice, since `getDeviceOSVersion` logs its own value first. Version "15" gives
    // "android.15".
    return logged('getRegisterDeviceOsVersion', prefix + this.getDeviceOSVersion());
  }

  getDeviceType(): string {
    return logged('getDeviceType', deviceRecord?.model ?? notInBrowser);
  }
}

function logged(operation: string, value: string): string {
  console.log(`DeviceService.${operation}: `, value);
  return value;
}
