import { inject, Injectable, signal } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { SettingsService } from '@/server/settings/settings.service';

export interface FeiConfig {
  /** From the lowest boundary to the highest. */
  ranges: FeiRange[];
  /** Whether grades need an explanation beside them. */
  showDisclaimer: boolean;
}

export interface FeiRange {
  grade: string;
  /** "#" and six hexadecimal digits. */
  colour: string;
  /** The lowest value of the grade. */
  boundary: number;
  /** Where the scale ends; only the last grade has one. */
  maxBoundary?: number;
}

const defaultFEIConfig: FeiConfig = {
  ranges: [
    { grade: 'A', colour: '#9acd32', boundary: 0 },
    { grade: 'B', colour: '#ffa500', boundary: 7.5 },
    { grade: 'C', colour: '#d61100', boundary: 9.01 },
    { grade: 'D', colour: '#d61100', boundary: 11.01, maxBoundary: 12.5 },
  ],
  showDisclaimer: true,
};

/** Grades the FEI of a farm's milk, by ranges that the co-operative sets. No screen shows the grades yet. */
@Injectable({ providedIn: 'root' })
export class FeiService {
  private readonly eventService = inject(EventService);
  private readonly settingsService = inject(SettingsService);
  private readonly feiConfig = signal(defaultFEIConfig);

  constructor() {
    void this.loadConfig();
    this.eventService.subscribe('feed:refreshed', () => void this.loadConfig());
  }

  getRanges(): FeiRange[] {
    return this.feiConfig().ranges;
  }

  showDisclaimer(): boolean {
    return this.feiConfig().showDisclaimer;
  }

  /** `''` if the value isn't a number. */
  valueToLetter(value: unknown): string {
    if (typeof value !== 'number') return '';
    const ranges = this.getRanges();
    return (ranges.findLast(({ boundary }) => boundary <= value) ?? ranges[0]).grade;
  }

  /** Without usable ranges in the settings, the last ones are kept. */
  private async loadConfig(): Promise<void> {
    const config = await this.settingsService.loadClientSetting<FeiConfig>('feiConfig');
    if (config?.ranges?.length) this.feiConfig.set(config);
  }
}
