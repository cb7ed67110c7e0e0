/** For so many ms after new content appears, taps are ignored: a late one was meant for what was there before. */
const glance = 400;
const held = new WeakMap<HTMLElement, number>();
/** Clicks before this time are ignored. */
let seenFrom = 0;
/** In pixels. Two touches that are closer together may be one tap. */
const fingertip = 44;

/**
 * Ignores all taps for a moment. Call it when a page, a step, a dialog or the menu appears or disappears.
 */
export function pauseTaps(): void {
  void blockTouchesDuring(document.body, async () => {
    await drawn();
    seenFrom = performance.now() + glance;
    await new Promise((resolve) => setTimeout(resolve, glance));
  });
}

/** Ignores taps inside the element until the work is done, so that a double tap counts once. */
export async function blockTouchesDuring<T>(element: HTMLElement, work: () => Promise<T>): Promise<T> {
  hold(element, 1);
  try {
    return await work();
  } finally {
    hold(element, -1);
  }
}

/**
 * The styles of `.held` only stop touches. Keys and screen readers click without touching, and a busy phone may
 * deliver a tap long after it was made.
 */
export function ignoreEarlyClicks(document: Document): void {
  const refuse = (event: Event) => {
    const isEarly = event.timeStamp < seenFrom || (event.target as Element).closest('.held');
    // Clicks by the app itself always count.
    if (!isEarly || !event.isTrusted) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  // `mousedown` too: it focuses a picker field, which then opens its page.
  for (const type of ['mousedown', 'click']) document.addEventListener(type, refuse, { capture: true });
}

/**
 * Ignores the second of two quick taps at one place if the first has changed what is there. Repeated taps on the same
 * arrow still count.
 */
export function ignoreSecondTaps(document: Document): void {
  let last: Tap | undefined;

  document.addEventListener(
    'click',
    ({ clientX: x, clientY: y, isTrusted, target }) => {
      if (!isTrusted) return;
      const tap: Tap = { x, y, on: controlOf(target), controls: controlsOn(document), seen: Infinity };
      last = tap;
      void drawn().then(() => (tap.seen = performance.now()));
    },
    { capture: true },
  );
  document.addEventListener(
    'touchend',
    (event) => {
      const { clientX: x, clientY: y } = event.changedTouches[0];
      const control = controlOf(event.target);
      if (last && control && event.timeStamp - last.seen < glance && !isMeant(control, x, y, event, last))
        event.preventDefault();
    },
    { capture: true, passive: false },
  );
}

interface Tap {
  readonly x: number;
  readonly y: number;
  readonly on: Element | null;
  /** All controls as they were before the tap. */
  readonly controls: readonly { readonly box: DOMRect; readonly text: string }[];
  /** When its effect was drawn. */
  seen: number;
}

function isMeant(control: Element, x: number, y: number, { timeStamp }: Event, last: Tap): boolean {
  if (Math.hypot(x - last.x, y - last.y) >= fingertip) return true;
  const isWaiting = timeStamp < last.seen && control === last.on;
  const isSame = last.controls.some(
    ({ box, text }) =>
      x >= box.left && x <= box.right && y >= box.top && y <= box.bottom && text === control.outerHTML,
  );
  return isSame && !isWaiting;
}

const controls = 'a, button, label';

function controlOf(target: EventTarget | null): Element | null {
  return (target as Element).closest(controls);
}

/** Skips rows far down a long list, which measuring would lay out. Older iPhones don't know `checkVisibility`. */
function controlsOn(document: Document): Tap['controls'] {
  return [...document.querySelectorAll<Element & Partial<Pick<Element, 'checkVisibility'>>>(controls)]
    .filter((control) => control.checkVisibility?.({ contentVisibilityAuto: true }) ?? true)
    .map((control) => ({ box: control.getBoundingClientRect(), text: control.outerHTML }));
}

function hold(element: HTMLElement, change: number) {
  const count = (held.get(element) ?? 0) + change;
  held.set(element, count);
  // A class, since the framework's menu clears the inline styles of the page that it pushes aside.
  element.classList.toggle('held', count > 0);
}

/** Completes when the latest changes are on the screen. */
function drawn(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
}
