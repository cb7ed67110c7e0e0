import { afterNextRender, type Injector } from '@angular/core';

/** Where the focus was: on what, and at which place of all that this stood in, from within. */
interface Place {
  readonly element: HTMLElement;
  readonly within: readonly (readonly [parent: Element, index: number])[];
}

/** The last one on each page, for the way back. */
const places = new WeakMap<Element, Place>();
let latest: Place | undefined;
let told: HTMLElement | undefined;

/**
 * What has the focus is read out by a screen reader, and keys start from there. So it goes to the heading of each page
 * that opens, and on the way back, or when a dialog or the menu has closed, to where one was.
 */
export function leadFocus(): void {
  document.addEventListener('focusin', ({ target }) => {
    const page = target instanceof HTMLElement && target.closest('.ion-page');
    if (page) places.set(page, (latest = placeOf(target, page)));
  });
  document.addEventListener('click', focusTapped, true);
  document.addEventListener('keydown', ({ key }) => key === 'Tab' && followKeys(true), true);
  document.addEventListener('pointerdown', () => followKeys(false), true);
  // Doesn't bubble, but can be caught on its way down. By the next turn, the page itself may have moved the focus.
  document.addEventListener('ionViewDidEnter', ({ target }) => setTimeout(enter, 0, target), true);
  // The framework leads back only to what is still there.
  for (const closed of ['ionModalDidDismiss', 'ionLoadingDidDismiss', 'ionDidClose']) {
    document.addEventListener(closed, () => setTimeout(() => isFree() && enter(pageOnTop())));
  }
  told = document.createElement('p');
  told.className = 'unseen';
  told.role = 'status';
  document.body.append(told);
}

/** To be called after each drawing: what had the focus may be gone, like the row of a cow that has had her dose. */
export function keepFocus(): void {
  if (!latest || latest.element.isConnected) return;
  if (isFree()) moveFocus(standIn(latest));
  latest = undefined;
}

/** For who can't see that something has been done. */
export function announce(text: string): void {
  if (!told) return;
  // What takes the focus meanwhile would interrupt it. And it isn't to be found there later.
  setTimeout(() => (told!.textContent = text), 1000);
  setTimeout(() => (told!.textContent = ''), 3000);
}

/** Whether somebody finds their way with the keys of a keyboard: only they need to see where the focus is. */
export function usesKeys(): boolean {
  return document.documentElement.classList.contains('uses-keys');
}

/** Without opening the phone's keyboard, or the page behind a field. */
export function moveFocus(to: HTMLElement | null | undefined): void {
  if (!to || (isTypedIn(to) && !usesKeys())) return;
  if (to.tabIndex < 0) to.tabIndex = -1;
  // Coming from a field, it would look like the phone's key for the next one. From elsewhere, it would cost a layout.
  const from = document.activeElement;
  if (isTypedIn(from)) (from as HTMLElement).blur();
  to.focus({ preventScroll: true });
}

/** To what takes the place of an earlier step, once it is drawn. */
export function moveFocusOn(injector: Injector, to: () => HTMLElement | null | undefined): void {
  afterNextRender(() => moveFocus(to()), { injector });
}

/** To the first of what a button is about to put before itself. */
export function moveFocusOnMore(injector: Injector, { currentTarget }: Event): void {
  const buttons = document.getElementsByTagName('button');
  const place = [...buttons].indexOf(currentTarget as HTMLButtonElement);
  moveFocusOn(injector, () => buttons[place]);
}

export function isTypedIn(element: EventTarget | null): boolean {
  return element instanceof Element && element.matches('input:read-write, textarea:read-write');
}

/** The first button, link or field that is to be seen there. */
export function firstControl(element: Element): HTMLElement | undefined {
  const controls = 'a, button:enabled, input:enabled, textarea';
  return [element as HTMLElement, ...element.querySelectorAll<HTMLElement>(controls)].find(
    (control) => control.matches(controls) && isSeen(control),
  );
}

function isSeen(element: HTMLElement): boolean {
  return element.getClientRects().length > 0;
}

function placeOf(element: HTMLElement, page: Element): Place {
  const within: [Element, number][] = [];
  for (let inner: Element = element; inner !== page; inner = inner.parentElement!) {
    const parent = inner.parentElement!;
    within.push([parent, [...parent.children].indexOf(inner)]);
  }
  return { element, within };
}

/** The very one, or what has come into its place: who has dealt with one row goes on with the next. */
function standIn({ element, within }: Place): HTMLElement | undefined {
  if (element.isConnected) return element;
  for (const [parent, index] of within) {
    const next = parent.isConnected && (parent.children[index] ?? parent.lastElementChild);
    const control = next && firstControl(next);
    if (control) return control;
  }
  return undefined;
}

function enter(page: HTMLElement | undefined) {
  if (!page) return;
  const isTaken = () =>
    !!document.activeElement?.closest('ion-modal') || page.contains(document.activeElement);
  const place = places.get(page);
  if (!isTaken() && place) moveFocus(standIn(place));
  if (!isTaken()) moveFocus(headingOf(page));
}

function isFree(): boolean {
  return document.activeElement === document.body;
}

/** Of those within each other, the inner one. */
function pageOnTop(): HTMLElement | undefined {
  return [...document.querySelectorAll<HTMLElement>('.ion-page')].filter(isSeen).at(-1);
}

/** One that names the record or the question tells more than the title of the page: it has a `tabindex`. */
function headingOf(page: HTMLElement) {
  return page.querySelector<HTMLElement>('h2[tabindex]') ?? page.querySelector('h1');
}

/** An iPhone doesn't do it by itself, so that nobody would know where one was. */
function focusTapped({ target }: Event) {
  if (isFree() && target instanceof Element)
    target.closest<HTMLElement>('a, button')?.focus({ preventScroll: true });
}

function followKeys(uses: boolean) {
  document.documentElement.classList.toggle('uses-keys', uses);
}
