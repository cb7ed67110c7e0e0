/** "1 Drench", "2 Drenches" */
export function amount(count: number, one: string, several = `${one}s`): string {
  return `${count} ${wordFor(count, one, several)}`;
}

export function wordFor(count: number, one: string, several = `${one}s`): string {
  // Exactly 1 takes the singular; 0 and 1.5 take the plural.
  return count === 1 ? one : several;
}

const formats: Intl.NumberFormat[] = [];

/** "1,250.50" */
export function withDecimals(value: number, decimals: 0 | 1 | 2): string {
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  // Creating a format is slow, so one is kept for each number of decimals, made at first use.
  formats[decimals] ??= new Intl.NumberFormat('en', digits);
  return formats[decimals].format(value);
}
