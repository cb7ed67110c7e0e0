import { type Product } from '../products';
import { type ProductLine } from './lines';

export function isMeasured({ active, productExternalGUID, amount }: ProductLine): boolean {
  return active && !!productExternalGUID && (amount ?? 0) > 0;
}

/** True if each product has an amount, or if there are no products. */
export function areMeasured(lines: readonly ProductLine[]): boolean {
  return lines.every((line) => !line.active || isMeasured(line));
}

/**
 * Puts a product on a line. If it is a new one, or is no longer measured in the unit of the line, the amount is cleared
 * and the product's own unit set. `units` are all that the product can be measured in.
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
