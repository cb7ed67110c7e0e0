import { Injectable } from '@angular/core';

/** Of a temperature: whole characters, fraction digits. */
const temperature = [5, 1] as const;
const plainDecimal = new Intl.NumberFormat('en', { useGrouping: false, maximumFractionDigits: 20 });

/** Cuts typed numbers to the digits that their field has room for. Nothing is rounded. */
@Injectable({ providedIn: 'root' })
export class InputService {
  /** Counts characters, not digits: a minus sign and leading zeros take room too. */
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

  getNormalisedNumericInput(
    text: string,
    maxWholeDigits?: number,
    maxFractionalDigits?: number,
  ): number | null {
    const typed = Number.parseFloat(text);
    if (!Number.isFinite(typed)) return null;
    return Number(this.stripNumericString(plainDecimal.format(typed), maxWholeDigits, maxFractionalDigits));
  }

  normaliseNumericInput(event: Event, maxWholeDigits?: number, maxFractionalDigits?: number): void {
    const field = event.target as HTMLInputElement;
    const isNumber = Number.isFinite(Number.parseFloat(field.value));
    field.value = isNumber ? this.stripNumericString(field.value, maxWholeDigits, maxFractionalDigits) : '';
  }

  normaliseFloatInput(event: Event): void {
    this.normaliseNumericInput(event, ...temperature);
  }
}
