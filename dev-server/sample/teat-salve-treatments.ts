/*
 * Builds the teat salve treatments of several farms from one table of uses. Each row names a mob,
 * a product and its time in half-days; teatSalveTreatments looks up the product's dose, works out
 * the status and lays the row's own exceptions over the result.
 */
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { drugNamed } from './drugs.ts';
import { longKept } from './farms.ts';
import { ofMob } from './mobs.ts';
import type { SubjectSample } from './sample.ts';
import { personOn } from './users.ts';

/** Since how many half-days a product is in use, and when it was used last. */
const uses: [mob: string, product: string, reason: string, from: number, to?: number, but?: ServerRecord][] =
  [
    ['Herd 1', 'Iodolan Spray', 'Mastitis Prevention', 0],
    ['Heifers', 'Softudder Cream', 'Chapped Teats', 5],
    ['Mob 4', 'Lactashield', 'Other', 30, undefined, { otherReasonForUse: 'Dust from the new race' }],
    // Without an amount, and with a product of the farm's own.
    [
      '12',
      'Iodolan Spray',
      'Sunburn',
      44,
      undefined,
      { amountPerDose: undefined, treatmentAmountType: undefined },
    ],
    [
      '3',
      'Softudder Cream',
      'Cold Weather',
      44,
      undefined,
      { drug: { name: 'Other' }, otherDrugDetail: 'Lanolin' },
    ],
    ['Late calvers', 'Softudder Cream', 'Teat End Damage', 20, 2],
    ['Two-year-olds', 'Lactashield', 'Sunburn', 60, 31],
    ['Herd 2', 'Iodolan Spray', 'Mastitis Prevention', 500, 120],
    ['Sold mob', 'Softudder Cream', 'Chapped Teats', 90, undefined, { active: false }],
  ];

export function teatSalveTreatments({ halfDay }: Calendar): SubjectSample {
  // Without an end, a use is still Treating and has no last treatment date. Late calvers, from 20
  // to 2, began 20 half-days ago and were Completed 2 half-days ago, which is also when the record
  // was last updated.
  const ofFarm = (farm: number, some: typeof uses) =>
    some.map(([mob, product, reason, from, to, but]) => {
      // The product must be a known one even where the row then replaces the drug by Other, since
      // the dose still comes from it.
      const { name, dose } = drugNamed(product);
      // The text for ofMob holds only farm and mob, so a mob should have one row.
      return {
        ...ofMob(farm, mob, `teat salve ${farm} ${mob}`),
        status: to === undefined ? 'Treating' : 'Completed',
        reasonForUse: { name: reason },
        drug: { name },
        amountPerDose: dose[0],
        treatmentAmountType: dose[1],
        treatmentStartDate: halfDay(-from),
        lastTreatmentDate: to === undefined ? null : halfDay(-to),
        returnedToVATDate: null,
        clearedDate: null,
        lastUpdatedUser: personOn(farm).id,
        lastUpdatedDate: halfDay(-(to ?? from)),
        ...but,
      };
    });
  // Farm 20518 gets the first three rows, all of them still in treatment.
  return {
    records: {
      TORV_TEAT_SALVE_TREATMENTS: [
        ...[10234, ...longKept.keys()].flatMap((farm) => ofFarm(farm, uses)),
        ...ofFarm(20518, uses.slice(0, 3)),
      ],
    },
  };
}
