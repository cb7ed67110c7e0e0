import { type LinkedWords } from '@/components/linked-words/linked-words.component';
import { formatDate } from '@/core/dates/format';
import { inGroups } from '@/core/lists/in-groups';
import { wayTo } from '@/navigation/way-to';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import {
  comparePaddockNames,
  formatPaddockLabel,
  paddockInWords,
  paddocksToMeasure,
} from '@/records/land/paddocks';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

type Lack = Exclude<LinkedWords[number], string>;

/** Longer lists end with "and 5 more". */
const most = 3;

/** What the user has to enter so that the amount of these applications can be calculated. */
export function whatToEnter(
  applications: readonly FertiliserApplication[],
  products: readonly FertiliserProduct[],
  paddocks: readonly Paddock[],
): LinkedWords {
  const sorted = [...paddocks].sort(comparePaddockNames);
  const all = applications.flatMap((application) => lacksOf(application, products, sorted));
  const lacks = [...inGroups(all, ({ text }) => text).values()].map(([lack]) => lack);
  const more = lacks.length > most ? [`and ${lacks.length - most} more`] : [];
  return [
    'Enter',
    ...lacks.slice(0, most).flatMap((lack, index) => (index ? ['and', lack] : [lack])),
    ...more,
    'to have these figures calculated for you.',
  ];
}

/**
 * Usually the size of paddocks. If one of them was removed, its size can't be entered any more, but the application can
 * have an amount instead of a rate.
 */
function lacksOf(
  application: FertiliserApplication,
  products: readonly FertiliserProduct[],
  paddocks: readonly Paddock[],
): Lack[] {
  const opens = wayTo('AddFertiliserPage', { application });
  const where = formatPaddockLabel(application.paddocks, paddocks);
  const which = [where && `on ${paddockInWords(where)}`, formatDate(application.appliedDate, 'D MMM YYYY')]
    .join(' ')
    .trim();
  const product = getProduct(application.product.externalGUID, products);
  if (!product) return [{ text: `the product that was spread ${which}`, opens }];

  const unmeasured = paddocksToMeasure(application.paddocks, paddocks);
  if (!unmeasured) return [{ text: `the amount of ${product.name} ${which}`, opens }];
  return unmeasured.map((paddock) => ({
    text: `the size of ${paddockInWords(paddock.name)}`,
    opens: wayTo('AddPaddockPage', { paddock }),
  }));
}
