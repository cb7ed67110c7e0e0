/** The number at the start of a typed text. A comma counts as a point: some number pads have no other key. */
export function numberIn(text: string): string {
  const [, whole, fraction] = /^\s*(-?\d*)(?:[.,]+(\d*))?/.exec(text)!;
  return fraction === undefined ? whole : `${whole}.${fraction}`;
}

/** The message for a number with too many digits, or `""`. Leading zeros don't count. */
export function tooLong(number: string, wholeDigits = Infinity, decimals = 0): string {
  const [whole, fraction = ''] = number.replace(/^-?0*(?=\d)/, '').split('.');
  if (whole.length > wholeDigits) return `Up to ${wholeDigits} digits${decimals ? ' before the point' : ''}`;
  if (fraction.length <= decimals) return '';
  return decimals
    ? `Up to ${decimals} ${decimals === 1 ? 'digit' : 'digits'} after the point`
    : 'Whole numbers only';
}
