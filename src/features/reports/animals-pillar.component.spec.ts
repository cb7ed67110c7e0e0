/*
 * Runs the animals tab against a signed-in test farm and follows it from no records to its charts.
 * Treatments are saved while the component is on screen, so the test also shows that it updates by
 * itself. The steps build on each other: each save adds to the records of the one before.
 */
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { Clock } from '@/core/dates/clock';
import { MpqDataService } from '@/features/dashboard/mpq-data.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { pageTableToken } from '@/navigation/page-loader';
import { FarmService } from '@/server/farm-data/farm.service';
import { farmTime } from '@/testing/farm-time';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { halfDay, nowIs, treated } from '@/testing/treatments';

import { AnimalsPillarComponent } from './animals-pillar.component';

/**
 * The pages that the three charts link to. They can be empty, since the test opens none of them.
 */
const reportPages = { DiseasesReportPage: {}, AnimalsReportPage: {}, TreatmentsReportPage: {} };

it('tells how to get started until a cow was treated this season or the last', async () => {
  // Stands in for the browser's observer and never reports a size.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe = vi.fn();
      disconnect = vi.fn();
    },
  );
  await emptyDevice();
  TestBed.configureTestingModule({
    providers: [
      { provide: Clock, useValue: { time: Date.now, now: () => nowIs('5 Jun 09:00') } },
      { provide: NavigationStack, useValue: {} },
      { provide: pageTableToken, useValue: reportPages },
    ],
  });
  await signIn();
  // The ratio of 1.3 comes from this feed and not from treatments; it is the 1.30 on the last
  // card.
  const milk = { months: { [farmTime('2024-06-01')]: { fat2protein: { thisSeason: 1.3 } } } };
  await TestBed.inject(MpqDataService).handleFeed({ 100: milk }, 'FULL');
  const treat = (cow: string, treatmentStartDate = halfDay('3 Jun AM')) =>
    TestBed.inject(FarmService).saveUnlessRefused('animalTreatments', [
      asNew(treated(cow, { treatmentStartDate })),
    ]);

  const fixture = TestBed.createComponent(AnimalsPillarComponent);
  const element = fixture.nativeElement as HTMLElement;
  const textsOf = (what: string) =>
    [...element.querySelectorAll(what)].map(({ textContent }) => textContent.trim());
  // A single text, although all three reports are unused: the tab shows just the first.
  const getStarted = [expect.stringMatching(/^No Animal Treatments found. Get started/)];
  fixture.detectChanges();
  // Nothing appears at first, not even the text, so the next line has to wait.
  expect(textsOf('app-report-chart')).toEqual([]);
  await vi.waitFor(() => expect(textsOf('app-report-chart')).toEqual(getStarted));

  await treat('7', farmTime('2023-05-31'));
  // June 2023 to June 2024 makes 13 months. The treatment of 31 May 2023 is a day too early, so
  // the text stays.
  await vi.waitFor(() => expect(textsOf('section')).toHaveLength(13));
  expect(textsOf('app-report-chart')).toEqual(getStarted);

  await treat('8');
  await vi.waitFor(() => expect(textsOf('app-menu')).toEqual(['Diseases', 'Animals', 'Treatments']));
  expect(textsOf('app-report-chart .soft')).toEqual([
    'Total Case Since 1 March 2024',
    'Total Treatment Since 1 March 2024',
    'Total Treatment Since 1 March 2024',
  ]);
  // The 4.5 days are 9 half-days from the morning of 3 June, so they include days still to come on
  // 5 June.
  expect(textsOf('section:last-child .figure b')).toEqual(['1', '4.5', '0', '1.30']);
});
