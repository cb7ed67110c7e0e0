import { type DrenchTreatment } from '@/records/drench-treatment';
import { dose, drenched, halfDay, nowIs } from '@/testing/treatments';

import { drenchPage } from './drenches';

const given = [dose('3 Jun AM'), dose('4 Jun AM'), dose('5 Jun AM')];
const withheld = { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') };
const returned = { status: 'Completed', returnedToVATDate: halfDay('9 Jun PM') };

it.each<[string, Partial<DrenchTreatment>, string, string[]]>([
  ['being drenched', {}, '3 Jun 08:00', ['0', 'Give 1st Dose', 'Complete Treatment', 'EDIT']],
  [
    'drenched',
    { treatmentDoses: given },
    '5 Jun 08:00',
    ['0', 'All Doses Given', 'Complete Treatment', 'EDIT'],
  ],
  [
    'withheld',
    withheld,
    '5 Jun 11:59',
    ['1', 'Withholding for 4 milkings', 'Estimated Return to Vat By 5 Jun 2024 PM', 'EDIT'],
  ],
  ['clear', withheld, '5 Jun 12:00', ['1', 'Return to Vat', 'EDIT']],
  ['back at the vat', returned, '10 Jun 08:00', ['3', 'Returned to Vat: 9 Jun 2024 PM']],
])('says how a mob stands that is %s', (_, but, now, told) => {
  const drench = drenched('Heifers', but);
  const {
    at,
    messages = [],
    actions = [],
    otherActions = [],
    editedOn,
  } = drenchPage(drench, nowIs(now)).standing;
  const labels = [...actions, ...otherActions].map((action) => action.label([drench]));
  expect([`${at}`, ...messages, ...labels, ...(editedOn ? ['EDIT'] : [])]).toEqual(told);
});
