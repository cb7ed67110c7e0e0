import { type Type } from '@angular/core';

/** One screen of the gallery each, under the name that stands in its address. */
export const exhibits: Record<string, () => Promise<Type<unknown>>> = {
  'tabs-and-marks': async () => (await import('./tabs-and-marks.exhibit')).TabsAndMarksExhibit,
  theme: async () => (await import('./theme.exhibit')).ThemeExhibit,
};
