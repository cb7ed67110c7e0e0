import { Injectable } from '@angular/core';

/** Cuts typed numbers to the digits that their field has room for. */
@Injectable({ providedIn: 'root' })
export class InputService {
  stripNumericString(
    text: string | null | undefined,
    maxWholeDigits?: number,
    maxFractionalDigits?: number,
  ): string {
    if (!text) return '';
    const [whole, fraction] = text.split('.');
    const kept = whole.slice(0, maxWholeDigits);
    if (!maxFractionalDigits || fraction === undefined) return kept;
    return `${kept}.${fraction.slice(0, maxFractionalDigits)}`;
  }

  stripToFieldLimit(text: string | null | undefined): string {
    return this.stripNumericString(text, 5, 1);
  }
}
