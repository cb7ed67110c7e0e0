/*
 * Loads the farms with the current one, shows its name, and offers arrows and, for longer lists, a
 * button to the list page. An arrow saves the neighbouring farm as the current one, then publishes
 * the selection and announces the name. The counts and the name on the screen all derive from one
 * signal of loaded farms, whereas a step asks the service again for the farm it starts from.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { Mutex } from '@/core/async/mutex';
import { EventService } from '@/core/events/event.service';
import { announce } from '@/navigation/focus';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';

import { type Farms, loadFarms, neighbour } from './farms';

/**
 * With 5 farms there are only the arrows; with 6 the name also opens the list.
 */
const mostFarmsToStepThrough = 5;

/** Shows the current farm, and steps to the next. */
@Component({
  selector: 'app-farm-selector',
  imports: [IconComponent],
  template: `
    @if (hasOthers()) {
      <button aria-label="Previous farm" (click)="selectPreviousFarm()"><app-icon name="left" /></button>
    }
    @if (shouldShowFarmDropdown()) {
      <button class="farm" (click)="selectFarm()">
        <b>{{ formatFarm() }}</b>
        <app-icon name="down" />
      </button>
    } @else {
      <b class="farm">{{ formatFarm() }}</b>
    }
    @if (hasOthers()) {
      <button aria-label="Next farm" (click)="selectNextFarm()"><app-icon name="go" /></button>
    }
  `,
  styles: `
    :host {
      --icon: var(--icon-small);
      display: flex;
      flex: none;
      min-height: var(--touch-low);
      background: linear-gradient(var(--shade), var(--shade)) var(--secondary-deep);
      color: var(--light);
      font-size: var(--text-control);
    }
    button {
      display: grid;
      place-items: center;
      min-width: var(--touch);
    }
    .farm {
      display: flex;
      flex: 1;
      align-items: center;
      justify-content: center;
      gap: var(--gap-1);
      min-width: 0;
      --icon: 16px;
    }
    b {
      font-weight: 600;
      line-height: 1.2;
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class FarmSelectorComponent {
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  /**
   * Optional, so the component can be created without a navigation stack; a tap on the name then
   * does nothing.
   */
  private readonly navigationStack = inject(NavigationStack, { optional: true });

  private readonly loaded = live({ load: () => loadFarms(this.farmService) });
  /** While the next farm loads, the previous one stays on the screen. */
  private readonly farms = linkedSignal<Farms | undefined, Farms | undefined>({
    source: this.loaded,
    // Without this fallback the count would drop to 0 during a reload, and the arrows would vanish
    // under the finger. Before the very first load there is no earlier value, so the result is
    // undefined.
    computation: (farms, before) => farms ?? before?.value,
  });

  protected readonly hasOthers = computed(() => this.count() > 1);
  protected readonly shouldShowFarmDropdown = computed(() => this.count() > mostFarmsToStepThrough);
  protected readonly formatFarm = computed(() => this.farmService.formatFarm(this.farms()?.current));
  private readonly mutex = new Mutex();
  private readonly count = computed(() => this.farms()?.all.length ?? 0);

  protected selectPreviousFarm(): Promise<void> {
    return this.step(-1);
  }

  protected selectNextFarm(): Promise<void> {
    return this.step(1);
  }

  protected async selectFarm(): Promise<void> {
    await this.navigationStack?.push('FarmSelectorPage');
  }

  /** Two quick taps are two steps. */
  private step(by: 1 | -1): Promise<void> {
    // Steps run one after another, so the second of two quick taps starts from the farm that the
    // first one saved.
    return this.mutex.run(async () => {
      // Read inside the mutex and from the service, because `farms()` may still hold the farm from
      // before the last step.
      const current = await this.farmService.loadCurrentFarmSummary();
      // The arrows exist only with more than one farm loaded, so `farms()` is set and the list
      // isn't empty.
      const farm = neighbour(this.farms()!.all, current, by);
      // Saved before the event goes out, so that listeners who load the current farm get the new
      // one. If saving fails, nothing is published or announced.
      await this.farmService.saveCurrentFarmSummary(farm);
      this.eventService.publish('farmSelector:selected', farm);
      announce(this.farmService.formatFarm(farm));
    });
  }
}
