/*
 * Shows the month strips of three pillars and some dials, with figures made up from the place of
 * each month. Everything hangs on one clock: the button moves it, the list of months is computed
 * again, and from that the cards of all strips. The heading follows the month that the animals
 * strip reports.
 */
import { Component, computed, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { formatDate } from '@/core/dates/format';
import { monthsSinceLastSeason } from '@/core/dates/seasons';
import { type Day, nowAt } from '@/core/dates/time';
import { animalsMonthCard, environmentMonthCard, milkMonthCard } from '@/features/dashboard/month-cards';
import { milkMonths } from '@/features/dashboard/milk-figures';
import { PlxDialComponent } from '@/features/dashboard/plx-dial.component';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';
import { wayTo } from '@/navigation/way-to';

/**
 * A note in pieces: plain texts around one that leads to another page.
 */
const sizeIsMissing = [
  'Enter',
  { text: 'the size of Night paddock', opens: wayTo('PaddocksListPage') },
  'to have these figures calculated for you.',
];

/** The months of each pillar, and how they go on when a new one begins. */
@Component({
  imports: [IonContent, PlxDialComponent, PlxMonthsComponent],
  template: `
    <ion-content>
      <h1 class="heading">
        {{ name() }}
        <button class="way" (click)="next.set(true)">Next month</button>
      </h1>
      <app-plx-months
        pillarType="animals"
        [viewItems]="animals()"
        (displayMonthUpdated)="month.set($event)"
      />
      <app-plx-months pillarType="environment" [viewItems]="environment()" />
      <app-plx-months pillarType="milk" [viewItems]="milk()" />
      <div class="form choices">
        @for (season of seasons; track $index) {
          <app-plx-dial class="choice" [statuses]="season" />
        }
      </div>
    </ion-content>
  `,
})
export class MonthsExhibit {
  /**
   * Only ever set to true, so a second tap changes nothing and reloading starts over.
   */
  protected readonly next = signal(false);
  /**
   * Undefined until the animals strip reports its first month; the other two strips do not write
   * here.
   */
  protected readonly month = signal<Day | undefined>(undefined);
  protected readonly name = computed(() => formatDate(this.month(), 'MMMM YYYY'));
  /**
   * Three dials: one without statuses, one with each of five different statuses, and one with
   * twelve alike.
   */
  protected readonly seasons = [
    [],
    ['No Supply', 'Achieved', 'Not Achieved', 'Pending Achieved', 'Pending Not Achieved'],
    Array.from({ length: 12 }, () => 'Achieved'),
  ];
  /**
   * Months count from zero, so this is 15 May 2026, and 15 June after the tap.
   */
  private readonly now = computed(() => Date.UTC(2026, this.next() ? 5 : 4, 15));
  private readonly months = computed(() => monthsSinceLastSeason(this.now()));
  /**
   * Place 0 has only zeros and no second argument; place 3 has 3 animals, 4.5 days and "1.28".
   */
  protected readonly animals = computed(() =>
    this.months().map((timestamp, place) =>
      animalsMonthCard(
        { timestamp, animalsWithMastitis: place, daysOutOfVat: place * 1.5, animalsWithLameness: 0 },
        place % 2 ? '1.28' : undefined,
      ),
    ),
  );
  /**
   * Odd places cannot be calculated and carry the note instead; even ones have no note. Place 2
   * gives 120 and 865.2.
   */
  protected readonly environment = computed(() =>
    this.months().map((timestamp, place) =>
      environmentMonthCard({
        timestamp,
        canCalculateNitrogen: place % 2 === 0,
        estimatedKgN: place * 60,
        estimatedKgNSTD: place * 432.6,
        note: place % 2 ? sizeIsMissing : undefined,
      }),
    ),
  );
  protected readonly milk = computed(() => {
    // Keyed by the month's timestamp. The change begins at -12 for place 0 and reaches zero at
    // place 12, so falling figures are shown as well.
    const months = Object.fromEntries(
      this.months().map((month, place) => [
        month,
        {
          kgms: { thisSeason: place * 1234, percentageChange: place - 12 },
          kgmsTarget: { thisSeason: 1, percentage: 100 + place },
          kgmsSeasonToDateData: { kgms: { thisSeason: place * 12345 } },
        },
      ]),
    );
    // Takes the same clock as the months above, so that both speak of the same time. The place
    // here counts the result of milkMonths, and feiAchieved is false at places 0, 3 and 6.
    return milkMonths({ months }, nowAt(this.now())).map((month, place) =>
      milkMonthCard(month, {
        scc: '180',
        fei: '7.2',
        numberOfGrades: place % 2 ? 'Yes' : '0',
        numberOfGradesLabel: 'Grades',
        numberOfDaysSupply: 28,
        excellenceAchieved: place % 2 === 0,
        sccAchieved: true,
        feiAchieved: place % 3 > 0,
        gradesAchieved: place % 2 === 0,
        statuses: [],
      }),
    );
  });
}
