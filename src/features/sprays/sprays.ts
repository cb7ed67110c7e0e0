import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { milestone } from '@/features/herd-treatments/timeline';
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { formatDate } from '@/core/dates/format';
import { type Now } from '@/core/dates/time';
import { compareByLetter } from '@/core/lists/natural-order';
import { type WayToPage } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { wayTo } from '@/navigation/way-to';
import { AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { getProduct } from '@/records/land/catalogue';
import { type LandChoice } from '@/records/land/land-record';
import { formatCoverage, getPaddockName } from '@/records/land/paddocks';
import { formatUnitLabel } from '@/features/land/product-texts';
import { repeated } from '@/features/land/repeated';
import { getClearDate, isCurrentlyWithholding } from '@/records/land/withholding';

import { getPlant, removalQuestion } from './spray-texts';
import { sprays } from './screens';
import { getWindDetailsDisplayString } from './wind';

export const removeSpray = removal<AgrichemicalApplicationV2>({ of: sprays }, removalQuestion);

/** Opens the form for a new spray like this one, without its weather and date. */
export const repeatSpray = (
  choice: LandChoice,
  counts: AnalyticsEvent,
): WayToPage<AgrichemicalApplicationV2> => ({
  label: () => 'Repeat ...',
  counts: { asked: [counts] },
  opens([spray]) {
    const startsFrom = repeated(AgrichemicalApplicationV2, spray, choice);
    // If a chemical is no longer offered, the withholding period may have been its own.
    const isWhole = startsFrom.products.every(({ productExternalGUID }) => productExternalGUID);
    return wayTo('AddAgrichemicalV2Page', {
      startsFrom: isWhole ? startsFrom : Object.assign(startsFrom, { withholdingPeriod: null }),
    });
  },
});

export function sprayPage(
  spray: AgrichemicalApplicationV2,
  choice: LandChoice,
  now: Now,
): RecordDetail<AgrichemicalApplicationV2> {
  const { appliedDate, applicationMethod, appliedBy, location, notes, rateApplied, withholdingPeriod } =
    spray;
  const chemicals = spray.products
    .filter(({ active }) => active)
    .map((line) => ({ ...line, name: getProduct(line.productExternalGUID, choice.products)?.name ?? '' }))
    .sort((one, other) => compareByLetter(one.name, other.name));
  const clearDate = getClearDate(spray);
  const clearText = clearDate && halfDayText(clearDate);
  const isWithholding = isCurrentlyWithholding(spray, now);
  return {
    standing: {
      heading: chemicals.flatMap(({ name }) => name || []).join(', '),
      messages: isWithholding ? [`Clear By: ${clearText}`] : [],
      actions: [repeatSpray(choice, 'RepeatChemicalButton')],
      editedOn: wayTo('AddAgrichemicalV2Page', { application: spray }),
    },
    facts: [
      ...chemicals.map(({ name, amount, unit }) => ({
        'Chemical Product(s)': name,
        Amount: `${amount ?? ''} ${formatUnitLabel({ amount, unit })}`,
      })),
      { 'Withholding (Days)': withholdingPeriod ?? '', 'Rate (L/ha)': rateApplied ?? '' },
      { 'Application Method': applicationMethod ?? '', 'Applied By': appliedBy ?? '' },
      { 'Weed/Reason': getPlant(spray), Type: applicationMethod === 'Wand' ? 'Spot' : 'Blanket' },
      { 'Wind Speed & Direction': getWindDetailsDisplayString(spray) },
      ...spray.paddocks
        .filter(({ active }) => active)
        .map((line) => ({
          'Paddock Number/Name': getPaddockName(line, choice.paddocks),
          Coverage: formatCoverage(line),
        })),
      { Location: location || undefined },
      { Notes: notes ?? '' },
    ],
    milestones: [
      milestone('checked', 'Date Applied', halfDayText(appliedDate)),
      ...(clearText
        ? [milestone(isWithholding ? 'pulse' : 'checked', isWithholding ? 'Clear By' : 'Cleared', clearText)]
        : []),
    ],
  };
}

const halfDayText = (time: number) => formatDate(time, 'ddd D MMM YYYY A');
