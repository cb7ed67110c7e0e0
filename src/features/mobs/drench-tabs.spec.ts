import { readTab } from '@/testing/record-tabs';
import { dose, drenched, halfDay, nowIs } from '@/testing/treatments';

import { drenchTabs } from './drenches';

const begun = (mob: string, from: string, but = {}) =>
  drenched(mob, { treatmentStartDate: halfDay(from), ...but });
const ended = (mob: string, last: string, but = {}) =>
  drenched(mob, { status: 'Withholding', lastTreatmentDate: halfDay(last), ...but });

it('shows which mobs are due, and which can go back to the vat', () => {
  const other = { name: 'Other' };
  const drenches = [
    begun('b', '4 Jun PM'),
    begun('Bulls', '6 Jun AM', { numberOfDoses: 1, treatmentDoses: [dose('3 Jun AM')] }),
    begun('a', '3 Jun PM', { drug: other, otherDrugDetail: 'Cider vinegar' }),
    begun('B', '3 Jun PM', { drug: other }),
    begun('Heifers', '3 Jun AM'),
    ended('12', '1 Jun AM'),
    ended('3', '1 Jun AM'),
    ended('Colts', '1 Jun AM'),
    ended('2', '1 Jun PM'),
    ended('Returned', '1 May AM', { status: 'Completed', returnedToVATDate: halfDay('9 May AM') }),
    ended('Later', '1 May AM', { status: 'Completed', returnedToVATDate: halfDay('9 May PM') }),
  ];
  expect(drenchTabs(drenches, nowIs('3 Jun 12:00')).map(readTab)).toEqual([
    [
      3,
      'Today',
      'Heifers | 20 ml Zincbolt | Dose Overdue | REMOVE, Give 1st Dose',
      'B | 20 ml | Due PM | REMOVE, Give 1st Dose',
      'a | 20 ml Cider vinegar | Due PM | REMOVE, Give 1st Dose',
      'Upcoming',
      'b | 20 ml Zincbolt | Due Tomorrow PM | REMOVE, Give 1st Dose',
      'Bulls | 20 ml Zincbolt | All Doses Given | REMOVE',
    ],
    [
      3,
      'Ready to Be Returned',
      '3 | Mon 3 Jun 2024 PM | Ready to Be Returned to Vat | REMOVE, Return to Vat',
      '12 | Mon 3 Jun 2024 PM | Ready to Be Returned to Vat | REMOVE, Return to Vat',
      'Colts | Mon 3 Jun 2024 PM | Ready to Be Returned to Vat | REMOVE, Return to Vat',
      'In Withholding',
      '2 | Tue 4 Jun 2024 AM | Estimated Return to Vat | REMOVE',
    ],
    [
      0,
      undefined,
      'Later | Returned to Vat | Thu 9 May 2024 PM | REMOVE',
      'Returned | Returned to Vat | Thu 9 May 2024 AM | REMOVE',
    ],
  ]);
});
