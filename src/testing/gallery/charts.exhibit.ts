/*
 * Shows a horizontal and a vertical bar chart with fixed numbers. Both write a selected bar into
 * one signal, and the card between them shows the key of the latest one.
 */
import { Component, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { HorizontalBarChartComponent } from '@/components/bar-chart/horizontal-bar-chart.component';
import { VerticalBarChartComponent } from '@/components/bar-chart/vertical-bar-chart.component';

@Component({
  imports: [HorizontalBarChartComponent, IonContent, VerticalBarChartComponent],
  template: `
    <ion-content>
      <div class="card">
        <app-horizontal-bar-chart
          [labels]="labels"
          [data]="[14, 9, 4, 3, 1]"
          (onSelectBar)="chosen.set($event)"
        />
      </div>
      <p class="card">{{ chosen()?.associatedKey }}</p>
      <div class="card">
        <app-vertical-bar-chart [timestamps]="months" [data]="counts" (onSelectBar)="chosen.set($event)" />
      </div>
    </ion-content>
  `,
})
export class ChartsExhibit {
  protected readonly labels = ['Mastitis', 'Lameness', 'Metritis', 'Milk Fever and more of it', 'Other'];
  /**
   * Month 0 gives 15 January 2026. The middle of a month stays in that month in every time zone.
   */
  protected readonly months = Array.from({ length: 12 }, (_, month) => Date.UTC(2026, month, 15));
  /**
   * One count for each of the twelve months, in the same order, with a zero among them.
   */
  protected readonly counts = [3, 0, 1, 7, 12, 38, 21, 9, 5, 2, 1, 4];
  /**
   * Undefined until a bar is selected, which leaves the card empty.
   */
  protected readonly chosen = signal<{ associatedKey: string | number } | undefined>(undefined);
}
