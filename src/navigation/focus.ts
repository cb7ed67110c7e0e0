import { afterNextRender, type Injector } from '@angular/core';

/** The focused element, and its index within each ancestor (innermost first), to find a neighbour once it is gone. */
interface FocusPosition {
  readonly element: HTMLElement;
  readonly within: readonly (readonly [parent: Element, index: number])[];
}

/** Where the focus last was on each page. It returns there when the page comes back to the top. */
const positions = new WeakMap<Element, FocusPosition>();
let latest: FocusPosition | undefined;
let liveRegion: HTMLElement | undefined;

/**
 * Screen readers read out what has the focus, and keys start from there. So it goes to the heading of each page that
 * opens. When a page comes back to the top, or a dialog or the menu has closed, it returns to where it was.
 */
export function leadFocus(): void {
  document.addEventListener('focusin', ({ target }) => target instanceof HTMLElement && remember(target));
  document.addEventListener('click', focusTapped, true);
  document.addEventListener('keydown', ({ key }) => key === 'Tab' && followKeys(true), true);
  document.addEventListener('pointerdown', () => followKeys(false), true);
  // Doesn't bubble, but can be captured. The timeout lets the page itself move the focus first.
  document.addEventListener('ionViewDidEnter', ({ target }) => setTimeout(enter, 0, target), true);
  // The framework restores the focus only if the element still exists.
  for (const closed of ['ionModalDidDismiss', 'ionLoadingDidDismiss', 'ionDidClose']) {
    document.addEventListener(closed, () => setTimeout(() => isFree() && enter(pageOnTop())));
  }
  liveRegion = document.createElement('p');
  liveRegion.className = 'unseen';
  liveRegion.role = 'status';
  document.body.append(liveRegion);
}

/** Call it after each rendering: the focused element may be gone, like the row of a cow that has had her dose. */
export function keepFocus(): void {
  if (!latest || latest.element.isConnected) return;
  if (isFree()) moveFocus(findReplacement(latest));
  latest = undefined;
}

/** Lets screen readers say that something has been done. */
export function announce(text: string): void {
  if (!liveRegion) return;
  // Later, since a change of focus would interrupt it. Then it is removed, so that nobody comes across it.
  setTimeout(() => (liveRegion!.textContent = text), 1000);
  setTimeout(() => (liveRegion!.textContent = ''), 3000);
}

/** Whether the user moves about with the keyboard. Only then the focus is made visible. */
export function usesKeys(): boolean {
  return document.documentElement.classList.contains('uses-keys');
}

/** Does nothing for text fields, unless the user moves about with keys: the phone's keyboard would open. */
export function moveFocus(to: HTMLElement | null | undefined): void {
  if (!to || (isTypedIn(to) && !usesKeys())) return;
  if (to.tabIndex < 0) to.tabIndex = -1;
  // Without `blur`, it would look like the phone's "next field" key. Elsewhere, `blur` would only cost a layout.
  const from = document.activeElement;
  if (isTypedIn(from)) (from as HTMLElement).blur();
  to.focus({ preventScroll: true });
  // A dialog that is still closing keeps the focus. It comes here after that.
  remember(to);
}

/** Moves the focus to an element that is only drawn next, such as another step of a form. */
export function moveFocusOn(injector: Injector, to: () => HTMLElement | null | undefined): void {
  afterNextRender(() => moveFocus(to()), { injector });
}

/** Moves the focus to the first row that a "View More" button is about to add before itself. */
export function moveFocusOnMore(injector: Injector, { currentTarget }: Event): void {
  const buttons = document.getElementsByTagName('button');
  const index = [...buttons].indexOf(currentTarget as HTMLButtonElement);
  moveFocusOn(injector, () => buttons[index]);
}

export function isTypedIn(element: EventTarget | null): boolean {
  return element instanceof Element && element.matches('input:read-write, textarea:read-write');
}

/** The first visible button, link or field. */
export function firstControl(element: Element): HTMLElement | undefined {
  const controls = 'a, button:enabled, input:enabled, textarea';
  return [element as HTMLElement, ...element.querySelectorAll<HTMLElement>(controls)].find(
    (control) => control.matches(controls) && isSeen(control),
  );
}

function isSeen(element: HTMLElement): boolean {
  return element.getClientRects().length > 0;
}

function remember(element: HTMLElement) {
  const page = element.closest('.ion-page');
  if (page) positions.set(page, (latest = positionOf(element, page)));
}

function positionOf(element: HTMLElement, page: Element): FocusPosition {
  const within: [Element, number][] = [];
  for (let inner: Element = element; inner !== page; inner = inner.parentElement!) {
    const parent = inner.parentElement!;
    within.push([parent, [...parent.children].indexOf(inner)]);
  }
  return { element, within };
}

/** The element itself, or the one that is now in its position: after the last action on a row, the next row. */
function findReplacement({ element, within }: FocusPosition): HTMLElement | undefined {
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
  const position = positions.get(page);
  if (!isTaken() && position) moveFocus(findReplacement(position));
  if (!isTaken()) moveFocus(headingOf(page));
}

function isFree(): boolean {
  return document.activeElement === document.body;
}

/** The innermost visible page. */
function pageOnTop(): HTMLElement | undefined {
  return [...document.querySelectorAll<HTMLElement>('.ion-page')].filter(isSeen).at(-1);
}

/** An `<h2 tabindex>` goes first: it names the record or the question, the `<h1>` only the page. */
function headingOf(page: HTMLElement) {
  return page.querySelector<HTMLElement>('h2[tabindex]') ?? page.querySelector('h1');
}

/** iPhones don't focus a tapped button, so the focus couldn't return to it. */
function focusTapped({ target }: Event) {
  if (isFree() && target instanceof Element)
    target.closest<HTMLElement>('a, button')?.focus({ preventScroll: true });
}

function followKeys(uses: boolean) {
  document.documentElement.classList.toggle('uses-keys', uses);
}
