/** What is a number of a typed text. A comma is a point, since many a number pad has only that one key. */
export function numberIn(text: string): string {
  const [, whole, fraction] = /^\s*(-?\d*)(?:[.,]+(\d*))?/.exec(text)!;
  return fraction === undefined ? whole : `${whole}.${fraction}`;
}

/** Says it where a number has more digits than its field can take. Zeros in front don't count. */
export function tooLong(number: string, wholeDigits = Infinity, decimals = 0): string {
  const [whole, fraction = ''] = number.replace(/^-?0*(?=\d)/, '').split('.');
  if (whole.length > wholeDigits) return `Up to ${wholeDigits} digits${decimals ? ' before the point' : ''}`;
  if (fraction.length <= decimals) return '';
  return decimals
    ? `Up to ${decimals} ${decimals === 1 ? 'digit' : 'digits'} after the point`
    : 'Whole numbers only';
}
