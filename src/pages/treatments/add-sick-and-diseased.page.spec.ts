import { button, tap } from '@/testing/fields';
import { FormPage } from '@/testing/form-page';

import { AddSickAndDiseasedPage } from './add-sick-and-diseased.page';

it('keeps what became of an animal when somebody says once more that it is known', async () => {
  const { fixture } = await FormPage.open(AddSickAndDiseasedPage);
  const sayKnown = async () => {
    const [, fate] = document.querySelectorAll('app-yes-no');
    button({ nativeElement: fate } as never, 'Yes').click();
    await fixture.whenStable();
  };
  await sayKnown();
  await tap(fixture, 'Sold');
  await sayKnown();
  expect(button(fixture, 'Sold').ariaPressed).toBe('true');
});
