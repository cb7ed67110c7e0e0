import { SickAndDiseasedRecord } from '@/records/animal-treatment';
import { halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import { previousTreatments } from './history';

describe('The history of a cow', () => {
  const now = nowIs('5 Jun 16:30');
  const begun = (day: string, but = {}) => treated('7', { treatmentStartDate: halfDay(day), ...but });
  const read = (treatments: ReturnType<typeof begun>[], sick: SickAndDiseasedRecord[] = []) =>
    previousTreatments('7', 'Mastitis', treatments, sick, now).map((treatment) =>
      halfDayText(treatment.treatmentStartDate),
    );

  it('is that of her disease, the newest first', () => {
    const others = [begun('4 Mar AM', { disease: { name: 'Lameness' } }), treated('77')];
    expect(read([begun('2 Jan AM'), ...others, begun('1 May AM')])).toEqual(['1 May AM', '2 Jan AM']);
    expect(previousTreatments('ABCD-19-7', 'Mastitis', [treated('ABCD-19-7')], [], now)).toHaveLength(1);
  });

  it('begins after the cow who had her number was sold or died', () => {
    const sold = begun('2 Jan AM', { status: 'Sold', otherOutcomeDate: halfDay('1 Mar AM') });
    expect(read([sold, begun('1 Mar AM'), begun('1 Mar PM')])).toEqual(['1 Mar PM']);

    const found = Object.assign(new SickAndDiseasedRecord(), {
      animalKestrow: sold.animalKestrow,
      outcome: 'Collected Dead',
      ageOfCowAtDeath: '24 Months +',
      outcomeDate: halfDay('1 Apr AM'),
    });
    expect(read([sold, begun('1 Mar PM'), begun('2 Apr AM')], [found])).toEqual(['2 Apr AM']);
  });
});
