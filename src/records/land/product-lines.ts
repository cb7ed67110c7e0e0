import { type Product } from '../products';
import { type ProductLine } from './lines';

export function isMeasured({ active, productExternalGUID, amount }: ProductLine): boolean {
  return active && !!productExternalGUID && (amount ?? 0) > 0;
}

/** Whether each product has its amount. None at all lacks nothing. */
export function areMeasured(lines: readonly ProductLine[]): boolean {
  return lines.every((line) => !line.active || isMeasured(line));
}

/**
 * Another product than before begins without an amount, in its own unit. So does the same one when it isn't counted in the
 * unit of the line any more, but in these.
 */
export function withProduct(
  line: ProductLine,
  { externalGUID, unit }: Product & { unit: string },
  units: readonly (string | null)[],
): ProductLine {
  if (line.productExternalGUID === externalGUID && units.includes(line.unit)) return line;
  return { ...line, active: true, productExternalGUID: externalGUID, amount: null, unit };
}

export function withoutProduct(line: ProductLine): ProductLine {
  return { ...line, active: false, productExternalGUID: null, amount: null, unit: null };
}

export function withLine(lines: readonly ProductLine[], line: ProductLine): ProductLine[] {
  const isIt = ({ externalGUID }: ProductLine) => externalGUID === line.externalGUID;
  return lines.some(isIt) ? lines.map((other) => (isIt(other) ? line : other)) : [...lines, line];
}
