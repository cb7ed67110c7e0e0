import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { milestone } from '@/features/herd-treatments/timeline';
import { formatDate, isoDateOf } from '@/core/dates/format';
import { addDays, type Moment, type Now } from '@/core/dates/time';
import { amount } from '@/core/texts/amount';
import { chosenText } from '@/core/texts/chosen';
import { type RecordChange } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { type AgrichemicalApplication } from '@/records/agrichemical-application';

import { getPlant, removalQuestion } from './spray-texts';
import { earlierSprays } from './screens';

export const removeEarlierSpray = removal<AgrichemicalApplication>({ of: earlierSprays }, removalQuestion);

export const markAsGrazed: RecordChange<AgrichemicalApplication, 'ConfirmModalPage'> = {
  of: earlierSprays,
  ifRefused: 'keep',
  label: () => 'Mark as Grazed',
  counts: { asked: ['AgrichemicalUpdateStarted'], confirmed: ['AgrichemicalUpdateUpdated'] },
  appliesTo: () => true,
  asks: ([spray], now) => [
    'ConfirmModalPage',
    {
      modalTitle: 'MARK AS GRAZED',
      modalMessage: `Mark "${spray.location ?? ''}" as grazed?`,
      confirmText: 'Mark As Grazed',
      cancelText: 'No, I want to keep it as Non-Grazing',
      showDate: true,
      showAmPm: false,
      // Before the clear date, only today can be chosen.
      minDate: isoDateOf(Math.min(getAgrichemicalEstimatedClearTimeStamp(spray), now.today)),
      maxDate: isoDateOf(now.time),
    },
    'secondary',
  ],
  change: (spray, { timestamp }) => void (spray.grazedDate = timestamp),
};

/** "Cleared" from the start of the day on which withholding ends. */
function getAgrichemicalStatus(
  spray: AgrichemicalApplication,
  { tomorrow }: Now,
): 'Grazed' | 'Cleared' | 'Non Grazing Period' {
  if (spray.grazedDate) return 'Grazed';
  return getAgrichemicalEstimatedClearTimeStamp(spray) < tomorrow ? 'Cleared' : 'Non Grazing Period';
}

export function earlierSprayPage(
  spray: AgrichemicalApplication,
  now: Now,
): RecordDetail<AgrichemicalApplication> {
  const { appliedBy, appliedDate, applicationMethod, grazedDate, location, rate, withholdingPeriod } = spray;
  const status = getAgrichemicalStatus(spray, now);
  const clearDate = getAgrichemicalEstimatedClearTimeStamp(spray);
  const days = amount(withholdingPeriod ?? 0, 'day');
  const longDate = (time: number) => formatDate(time, 'dddd DD MMM YYYY');
  return {
    standing: {
      heading: location,
      stages: ['Withholding', 'Grazed'],
      at: status === 'Grazed' ? 2 : 0,
      messages: {
        'Non Grazing Period': [
          `Withholding for ${days}`,
          `Date Clear: ${formatDate(clearDate, 'ddd DD MMM YYYY')}`,
        ],
        Cleared: [],
        Grazed: [`Grazed: ${formatDate(grazedDate, 'DD MMM YYYY')}`],
      }[status],
      actions: status === 'Cleared' ? [markAsGrazed] : [],
      notEdited:
        status === 'Grazed'
          ? undefined
          : 'This spray was recorded with an earlier version of the app, and can no longer be changed here.',
    },
    facts: [
      { 'Weed/Range': getPlant(spray) },
      { 'Paddock(s)/Location': location ?? '' },
      { Type: getSprayType(spray) },
    ],
    parts: {
      Product: [
        { 'Product Used': chosenText(spray.product, spray.otherProductDetail) },
        { Rate: rate ?? '', 'Application Method': applicationMethod ?? '' },
        { 'Non-grazing Period': withholdingPeriod === undefined ? '' : days, 'Applied By': appliedBy ?? '' },
      ],
    },
    milestones: [
      milestone('checked', 'Sprayed', longDate(appliedDate)),
      milestone(status === 'Non Grazing Period' ? 'pulse' : 'checked', 'Date Clear', longDate(clearDate)),
      milestone(
        ({ 'Non Grazing Period': 'none', Cleared: 'pulse', Grazed: 'checked' } as const)[status],
        'Date Area Grazed/Feed',
        grazedDate ? longDate(grazedDate) : 'TBC',
      ),
    ],
  };
}

function getSprayType({ applicationMethod }: AgrichemicalApplication): string {
  if (!applicationMethod) return '';
  return applicationMethod === 'Wand' ? 'Spot Spray' : 'Blanket Spray';
}

/** The day from which stock may graze again. The withholding period is in whole days. */
function getAgrichemicalEstimatedClearTimeStamp({
  appliedDate,
  withholdingPeriod,
}: AgrichemicalApplication): Moment {
  return addDays(appliedDate, withholdingPeriod ?? 0);
}
