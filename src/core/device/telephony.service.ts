/*
 * Calls a number by opening it as a `tel:` address, without its white space: "0800 555 010"
 * becomes "tel:0800555010".
 */
import { inject, Injectable } from '@angular/core';

import { BrowserService } from './browser.service';

@Injectable({ providedIn: 'root' })
export class TelephonyService {
  private readonly browserService = inject(BrowserService);

  makeCall(phoneNumber: string): void {
    const number = phoneNumber.replace(/\s/g, '');
    console.log('TelephonyService.makeCall: ', number);
    this.browserService.openWindow(`tel:${number}`);
  }
}
