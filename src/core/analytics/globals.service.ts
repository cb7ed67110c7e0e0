import { InjectionToken } from '@angular/core';

import { analyticsNames } from './analytics-names';

/** The analytics names, as services and pages receive them. */
export const GlobalsService = new InjectionToken('GlobalsService', {
  providedIn: 'root',
  factory: () => analyticsNames,
});
