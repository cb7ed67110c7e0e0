import { leadFocus } from './focus';

it('knows where one was on an iPhone, which gives a button that is tapped no focus', () => {
  leadFocus();
  document.body.innerHTML = '<input /><button><b>Notes</b></button>';
  const [field, button] = document.body.children as unknown as HTMLElement[];
  const tap = () => button.querySelector('b')!.click();
  tap();
  expect(document.activeElement).toBe(button);
  // A button that leaves the cursor in its field does so on purpose.
  field.focus();
  tap();
  expect(document.activeElement).toBe(field);
});
