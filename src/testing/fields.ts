/*
 * Lets tests work a rendered page by the words on it: boxes are found by label and buttons by
 * name, passing over what lies in a hidden element. Typing and tapping wait until the page is
 * stable, so a test can check the effect at once.
 */
import { type ComponentFixture } from '@angular/core/testing';

/** Finds a text box by its label. */
export function field(
  fixture: ComponentFixture<unknown>,
  label: string,
): HTMLInputElement | HTMLTextAreaElement | undefined {
  const labels = [...(fixture.nativeElement as HTMLElement).querySelectorAll('label')];
  // A label needs only to start with the text, and the first such label decides: if it holds no
  // box, later ones are not tried.
  return (
    labels
      .find((it) => !it.closest('[hidden]') && it.textContent.trim().startsWith(label))
      ?.querySelector<HTMLInputElement | HTMLTextAreaElement>('input, textarea') ?? undefined
  );
}

/** Types a text key by key, as some fields change the text while it is typed. */
export async function type(fixture: ComponentFixture<unknown>, label: string, text: string) {
  const box = field(fixture, label);
  if (!box) throw new Error(`There is no field "${label}"`);
  box.value = '';
  // Empty text still gives one round, so the field learns that it was cleared.
  for (const key of text ? [...text] : ['']) {
    box.value += key;
    box.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
  }
}

export function button(fixture: ComponentFixture<unknown>, name: string): HTMLButtonElement {
  // An aria-label goes before the text, and non-breaking spaces in the text count as plain ones.
  const found = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')].find(
    (it) =>
      !it.closest('[hidden]') &&
      (it.getAttribute('aria-label') ?? it.textContent.trim().replaceAll('\u00a0', ' ')) === name,
  );
  if (!found) throw new Error(`There is no button "${name}"`);
  return found;
}

/** A form's button stays focusable while it is disabled. */
export function canUse(fixture: ComponentFixture<unknown>, name: string): boolean {
  const found = button(fixture, name);
  return !found.disabled && found.getAttribute('aria-disabled') !== 'true';
}

export async function tap(fixture: ComponentFixture<unknown>, name: string) {
  button(fixture, name).click();
  await fixture.whenStable();
}
