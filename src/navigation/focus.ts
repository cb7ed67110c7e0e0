import { afterNextRender, type Injector } from '@angular/core';

/** Where the focus was last on each page, for the way back. */
const places = new WeakMap<Element, HTMLElement>();

/**
 * What has the focus is read out by a screen reader, and keys start from there. So it goes to the heading of each page
 * that opens, and on the way back to where one was. Dialogs are cared for by the framework.
 */
export function leadFocus(): void {
  document.addEventListener('focusin', ({ target }) => {
    const page = target instanceof HTMLElement && target.closest('.ion-page');
    if (page) places.set(page, target);
  });
  document.addEventListener('click', focusTapped, true);
  document.addEventListener('keydown', ({ key }) => key === 'Tab' && followKeys(true), true);
  document.addEventListener('pointerdown', () => followKeys(false), true);
  // Doesn't bubble, but can be caught on its way down. By the next turn, the page itself may have moved the focus.
  document.addEventListener('ionViewDidEnter', ({ target }) => setTimeout(enter, 0, target), true);
}

/** Whether somebody finds their way with the keys of a keyboard: only they need to see where the focus is. */
export function usesKeys(): boolean {
  return document.documentElement.classList.contains('uses-keys');
}

/** Without opening the phone's keyboard, or the page behind a field. */
export function moveFocus(to: HTMLElement | null | undefined): void {
  if (!to || (isTypedIn(to) && !usesKeys())) return;
  if (to.tabIndex < 0) to.tabIndex = -1;
  // Coming from a field, it would look like the phone's key for the next one.
  (document.activeElement as HTMLElement | null)?.blur();
  to.focus({ preventScroll: true });
}

/** To what takes the place of an earlier step, once it is drawn. */
export function moveFocusOn(injector: Injector, to: () => HTMLElement | null): void {
  afterNextRender(() => moveFocus(to()), { injector });
}

export function isTypedIn(element: EventTarget | null): boolean {
  return element instanceof Element && element.matches('input:read-write, textarea:read-write');
}

function enter(page: HTMLElement) {
  const isTaken = () =>
    !!document.activeElement?.closest('ion-modal') || page.contains(document.activeElement);
  if (!isTaken()) moveFocus(places.get(page));
  if (!isTaken()) moveFocus(headingOf(page));
}

/** One that names the record or the question tells more than the title of the page: it has a `tabindex`. */
function headingOf(page: HTMLElement) {
  return page.querySelector<HTMLElement>('h2[tabindex]') ?? page.querySelector('h1');
}

/** An iPhone doesn't do it by itself, so that nobody would know where one was. */
function focusTapped({ target }: Event) {
  const isFree = document.activeElement === document.body;
  if (isFree && target instanceof Element)
    target.closest<HTMLElement>('a, button')?.focus({ preventScroll: true });
}

function followKeys(uses: boolean) {
  document.documentElement.classList.toggle('uses-keys', uses);
}
