import { Component, input } from '@angular/core';

import { type AnimalTreatment } from '@/records/animal-treatment';

import { fittingPages } from './fitting-pages';
import { AskedPage } from './pages/asked-page';
import { type WayTo, wayTo } from './way-to';

// The compiler is the judge here: it must refuse each line beneath a "@ts-expect-error".

it('opens pages with what they take, and with nothing else', () => {
  const treatment = {} as AnimalTreatment;
  expect(wayTo('AboutPage')).toEqual(['AboutPage', {}]);
  expect(wayTo('TreatmentDetailPage', { treatment })).toEqual(['TreatmentDetailPage', { treatment }]);
  // @ts-expect-error Something is missing.
  wayTo('ATRecordOutcomePage');
  // @ts-expect-error This is no treatment.
  wayTo('ATRecordOutcomePage', { treatment: 7 });
  // @ts-expect-error The page takes nothing.
  wayTo('AboutPage', { treatment });
  // @ts-expect-error One is right, the other is misspelt.
  wayTo('TreatmentDetailPage', { treatment, readOnyl: true });
  // @ts-expect-error Here the misspelt one would go unnoticed.
  ((): WayTo => ['TreatmentDetailPage', { treatment, readOnyl: true }])();
});

it('has no place for a page whose inputs are not what its openers hand it', () => {
  class PlainPage {}
  @Component({ template: '' })
  class NamePage extends AskedPage<'MobNamePage'> {
    readonly selectedMobName = input('');
  }
  @Component({ template: '' })
  class NumberPage extends AskedPage<'MobNamePage'> {
    readonly selectedMobName = input(0);
  }
  @Component({ template: '' })
  class SilentPage {
    readonly selectedMobName = input('');
  }
  @Component({ template: '' })
  class WindyPage extends AskedPage<'WindPage'> {
    readonly selectedMobName = input('');
  }
  const table = { AboutPage: { AboutPage: PlainPage }, MobNamePage: async () => ({ MobNamePage: NamePage }) };
  expect(fittingPages(table)).toBe(table);
  // @ts-expect-error It takes no name.
  fittingPages({ MobNamePage: { MobNamePage: PlainPage } });
  // @ts-expect-error It takes a number.
  fittingPages({ MobNamePage: async () => ({ MobNamePage: NumberPage }) });
  // @ts-expect-error It gives no answer.
  fittingPages({ MobNamePage: { MobNamePage: SilentPage } });
  // @ts-expect-error It gives something else.
  fittingPages({ MobNamePage: { MobNamePage: WindyPage } });
  // @ts-expect-error Nobody hands it a name.
  fittingPages({ AboutPage: { AboutPage: NamePage } });
});
