import { joined, markup, type Markup, type Message } from '@/core/texts/markup';

import { type FertiliserApplication } from '@/records/fertiliser-application';
import {
  type AgrichemicalProduct,
  type FeedProduct,
  type FertiliserProduct,
  type Product,
} from '@/records/products';
import { getProduct } from '@/records/land/catalogue';
import { type ProductLine } from '@/records/land/lines';
import { type SpreadAmount } from './spread';

const grouped = new Intl.NumberFormat('en', { maximumFractionDigits: 3 });

/** "2.5", "12,000"; `''` without an amount. */
export function formatAmount(amount: number | null | undefined): string {
  return typeof amount === 'number' && !Number.isNaN(amount) ? grouped.format(amount) : '';
}

/** Only formats amounts from 1,000. */
export function formatLongNumbers(amount: number | null | undefined): string {
  return amount && amount < 1000 ? String(amount) : formatAmount(amount);
}

const ofOne = new Map([
  ['Bales', 'Bale'],
  ['Litres', 'Litre'],
  ['Tonnes', 'Tonne'],
]);

/** "Bale" for one of "Bales", "m²" for "Square Metres" */
export function formatUnitLabel({ unit, amount }: Pick<ProductLine, 'unit' | 'amount'>): Message {
  if (unit === 'Square Metres') return markup`m<sup>2</sup>`;
  return (amount === 1 && ofOne.get(unit ?? '')) || (unit ?? '');
}

/** "2,500 m² of Pasture", for each product that was fed */
export function getProductsInFeedApplicationList(
  lines: readonly ProductLine[],
  products: readonly FeedProduct[],
): Markup[] {
  return listed(lines, products, formatLongNumbers);
}

/** "1 Litre of Weedout", for each product that was sprayed */
export function getProductsInAgrichemicalApplicationList(
  lines: readonly ProductLine[],
  products: readonly AgrichemicalProduct[],
): Markup[] {
  return listed(lines, products, formatAmount);
}

function listed(
  lines: readonly ProductLine[],
  products: readonly Product[],
  format: typeof formatAmount,
): Markup[] {
  return lines
    .filter(({ active }) => active)
    .map((line) => markup`${format(line.amount)} ${formatUnitLabel(line)} of ${nameOf(line, products)}`);
}

/** "**Hay** 2 Bales, **Palm kernel** 500 kg" */
export function getProductsInFeedApplicationString(
  lines: readonly ProductLine[],
  products: readonly FeedProduct[],
): Message {
  return joined(
    lines
      .filter(({ active }) => active)
      .map(
        (line) =>
          markup`<b>${nameOf(line, products)}</b> ${formatLongNumbers(line.amount)} ${formatUnitLabel(line)}`,
      ),
  );
}

function nameOf({ productExternalGUID }: ProductLine, products: readonly Product[]): string {
  return getProduct(productExternalGUID, products)?.name ?? '';
}

/** Tells feeds with the same name apart: by manufacturer, by origin, or by whether it is grazed or harvested. */
export function getProductSubtitle({ origin, manufacturer, category }: FeedProduct): string {
  const subtitle = origin === null ? manufacturer : origin === 'Kestrow' ? category : origin;
  return subtitle ?? '';
}

/** "Hay (Harvested and Stored)" */
export function getProductLongName(product: FeedProduct): string {
  const subtitle = getProductSubtitle(product);
  return subtitle ? `${product.name} (${subtitle})` : product.name;
}

export function getProductLabel(
  { product }: FertiliserApplication,
  products: readonly FertiliserProduct[],
): string {
  return getProduct(product.externalGUID, products)?.name ?? '';
}

/**
 * The unit of the rate or amount: "kg/ha", "t", "litres". Rates use the product's unit, amounts the one in which they
 * were recorded.
 */
export function getProductRateAmountUnit(
  { recordingMethod, amountUnit }: SpreadAmount,
  product: FertiliserProduct | undefined,
): string {
  if (recordingMethod === 'Amount') return amountUnit === 'kg' || amountUnit === 't' ? amountUnit : 'litres';
  return product?.rateUnit ?? '';
}
