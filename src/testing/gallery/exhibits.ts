/*
 * Maps each name to a function that loads one component. The imports sit inside the functions, so
 * a screen is loaded only when its function is called. The gallery component lists the keys as
 * links and looks up the text after the hash among them, so renaming a key changes the address of
 * that screen. The entries farm-selector and mob-name load pages of the app itself, the others
 * exhibits from this folder.
 */
import { type Type } from '@angular/core';

/** One screen of the gallery each, under the name that stands in its address. */
export const exhibits: Record<string, () => Promise<Type<unknown>>> = {
  'record-list': async () => (await import('./record-list.exhibit')).RecordListExhibit,
  'record-rows': async () => (await import('./record-rows.exhibit')).RecordRowsExhibit,
  'folding-list': async () => (await import('./folding-list.exhibit')).FoldingListExhibit,
  report: async () => (await import('./report.exhibit')).ReportExhibit,
  'record-detail': async () => (await import('./record-detail.exhibit')).RecordDetailExhibit,
  'paddock-detail': async () => (await import('./paddock-detail.exhibit')).PaddockDetailExhibit,
  headers: async () => (await import('./headers.exhibit')).HeadersExhibit,
  charts: async () => (await import('./charts.exhibit')).ChartsExhibit,
  'farm-selector': async () => (await import('@/pages/start/farm-selector.page')).FarmSelectorPage,
  'tabs-and-marks': async () => (await import('./tabs-and-marks.exhibit')).TabsAndMarksExhibit,
  theme: async () => (await import('./theme.exhibit')).ThemeExhibit,
  fields: async () => (await import('./fields.exhibit')).FieldsExhibit,
  months: async () => (await import('./months.exhibit')).MonthsExhibit,
  'entry-cards': async () => (await import('./entry-cards.exhibit')).EntryCardsExhibit,
  picker: async () => (await import('./picker.exhibit')).PickerExhibit,
  'mob-name': async () => (await import('@/pages/pickers/mob-name.page')).MobNamePage,
  'record-form': async () => (await import('./record-form.exhibit')).RecordFormExhibit,
};
