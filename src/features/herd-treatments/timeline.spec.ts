import { type Milestone } from '@/components/milestones/milestones.component';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { dose, halfDay, nowIs, treated } from '@/testing/treatments';

import { courseOf } from './timeline';

const line = ({ mark, title, lines }: Milestone) => [`${mark}: ${title}`, ...lines].join(' | ');

it.each<[string, Partial<AnimalTreatment>, string, string[]]>([
  [
    'just begun',
    { meatWithholdingPeriod: 10 },
    '3 Jun 08:00',
    [
      'checked: Start Treatment | Monday 3 Jun 2024 AM',
      'static: 1st Dose Due | Monday 3 Jun 2024 AM',
      'none: 2nd Dose Due | Tuesday 4 Jun 2024 AM',
      'none: 3rd Dose Due | Wednesday 5 Jun 2024 AM',
      'none: Estimated Treatment Completed | Wednesday 5 Jun 2024 AM',
      'none: Estimated Return to Vat | Friday 7 Jun 2024 PM',
      'none: Estimated Meat Clear By | Saturday 15 Jun 2024 PM',
    ],
  ],
  [
    'a dose behind, of which one was written down twice',
    {
      meatWithholdingPeriod: 1,
      numberOfDoses: 4,
      treatmentDoses: [dose('3 Jun AM'), dose('5 Jun AM'), dose('5 Jun AM')],
    },
    '7 Jun 08:00',
    [
      'checked: Start Treatment | Monday 3 Jun 2024 AM',
      'checked: 1st Dose | Monday 3 Jun 2024 AM',
      'checked: 2nd Dose | Wednesday 5 Jun 2024 AM',
      'checked: 2nd Dose | Wednesday 5 Jun 2024 AM',
      'static: 3rd Dose Due | Thursday 6 Jun 2024 AM',
      'none: 4th Dose Due | Saturday 8 Jun 2024 AM',
      'none: Estimated Treatment Completed | Saturday 8 Jun 2024 AM',
      'none: Estimated Meat Clear By | Sunday 9 Jun 2024 PM',
      'none: Estimated Return to Vat | Monday 10 Jun 2024 PM',
    ],
  ],
  [
    'completed after two of three doses, without meat withholding',
    {
      observedDate: halfDay('2 Jun AM'),
      status: 'Withholding',
      lastTreatmentDate: halfDay('4 Jun AM'),
      treatmentDoses: [dose('3 Jun AM', { administeredBy: 'Aroha', notes: 'Kicked' }), dose('4 Jun AM')],
    },
    '5 Jun 08:00',
    [
      'checked: Observed Sick | Sunday 2 Jun 2024',
      'checked: Start Treatment | Monday 3 Jun 2024 AM',
      'checked: 1st Dose | Monday 3 Jun 2024 AM | Administered By Aroha | Kicked',
      'checked: 2nd Dose | Tuesday 4 Jun 2024 AM',
      'crossed: 3rd Dose | Wednesday 5 Jun 2024 AM | Dose Not Recorded',
      'checked: Treatment Completed | Tuesday 4 Jun 2024 AM',
      'checked: Meat Cleared | Tuesday 4 Jun 2024 AM',
      'none: Estimated Return to Vat | Thursday 6 Jun 2024 PM',
    ],
  ],
  [
    'sold while treating',
    { numberOfDoses: 1, status: 'Sold', otherOutcomeDate: halfDay('3 Jun AM'), meatWithholdingPeriod: 0 },
    '3 Jun 08:00',
    [
      'checked: Start Treatment | Monday 3 Jun 2024 AM',
      'crossed: 1st Dose | Monday 3 Jun 2024 AM | Dose Not Recorded',
      'crossed: Estimated Treatment Completed | Monday 3 Jun 2024 AM',
      'checked: Sold | Monday 3 Jun 2024',
      'checked: Estimated Meat Clear By | Monday 3 Jun 2024 AM',
    ],
  ],
  [
    'returned, after more doses than planned',
    {
      numberOfDoses: 1,
      status: 'Completed',
      lastTreatmentDate: halfDay('4 Jun AM'),
      returnedToVATDate: halfDay('7 Jun PM'),
      meatWithholdingPeriod: 10,
      treatmentDoses: [dose('3 Jun AM'), dose('4 Jun AM')],
    },
    '8 Jun 08:00',
    [
      'checked: Start Treatment | Monday 3 Jun 2024 AM',
      'checked: 1st Dose | Monday 3 Jun 2024 AM',
      'checked: 2nd Dose | Tuesday 4 Jun 2024 AM',
      'checked: Treatment Completed | Tuesday 4 Jun 2024 AM',
      'checked: Returned to Vat | Friday 7 Jun 2024 PM',
      'none: Meat Clear By | Friday 14 Jun 2024 PM',
    ],
  ],
])('tells of a treatment that is %s', (_, but, now, told) => {
  expect(courseOf(treated('7', but), nowIs(now)).map(line)).toEqual(told);
});

it.each([
  ['another treatment', '3 Jun 08:00', '9 Jun AM', 'Sunday 9 Jun 2024 AM | Adjusted for Multiple Treatments'],
  ['a late dose', '6 Jun 08:00', '8 Jun PM', 'Saturday 8 Jun 2024 PM'],
])('shows how long %s withholds the cow', (_, now, returnDate, told) => {
  const milestones = courseOf(treated('7'), nowIs(now), { returnDate: halfDay(returnDate) }).map(line);
  expect(milestones).toContain(`none: Estimated Return to Vat | ${told}`);
});

it('calls meat clear only when the other treatments allow it', () => {
  const back = {
    status: 'Completed',
    lastTreatmentDate: halfDay('3 Jun AM'),
    returnedToVATDate: halfDay('5 Jun PM'),
  };
  const milestones = courseOf(treated('7', back), nowIs('8 Jun 08:00'), { meatDate: halfDay('9 Jun AM') });
  expect(milestones.slice(-2).map(line)).toEqual([
    'checked: Returned to Vat | Wednesday 5 Jun 2024 PM',
    'none: Meat Clear By | Sunday 9 Jun 2024 AM | Adjusted for Multiple Treatments',
  ]);
});
