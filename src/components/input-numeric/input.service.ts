import { Injectable } from '@angular/core';

/** Cuts typed numbers to the digits that their field has room for. Nothing is rounded. */
@Injectable({ providedIn: 'root' })
export class InputService {
  /**
   * A comma is a point: a number pad has only one of them. The point stays even where nothing may follow it, since
   * the next digit would else join those before it. A minus sign takes the room of a digit, zeros in front take none.
   */
  stripNumericString(text: string, maxWholeDigits?: number, maxFractionalDigits = 0): string {
    const [, zeros = '', whole, fraction] = /^\s*(0*(?=\d))?(-?\d*)(?:[.,](\d*))?/.exec(text)!;
    const kept = zeros + whole.slice(0, maxWholeDigits);
    return fraction === undefined ? kept : `${kept}.${fraction.slice(0, maxFractionalDigits)}`;
  }
}
