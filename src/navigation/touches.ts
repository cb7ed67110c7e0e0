/** So long has to be seen what takes an answer: who taps twice, or a moment too late, meant what was there before. */
const glance = 400;
const held = new WeakMap<HTMLElement, number>();
/** When all that is on the screen has been seen for that long. */
let seenFrom = 0;
/** Two touches that lie no further apart, in pixels, may come of one that was meant. */
const fingertip = 44;

/**
 * To be called when a page, a step, a dialog or the menu comes into sight, or goes out of it: for a moment, nothing
 * takes a touch.
 */
export function pauseTaps(): void {
  void blockTouchesDuring(document.body, async () => {
    await drawn();
    seenFrom = performance.now() + glance;
    await new Promise((resolve) => setTimeout(resolve, glance));
  });
}

/** What is in the element takes no touch until the work is done: who taps twice means once. */
export async function blockTouchesDuring<T>(element: HTMLElement, work: () => Promise<T>): Promise<T> {
  hold(element, 1);
  try {
    return await work();
  } finally {
    hold(element, -1);
  }
}

/**
 * The styles keep a touch from what is held. But keys and screen readers click without touching, and a busy phone
 * hands on a tap long after it was made.
 */
export function ignoreEarlyClicks(document: Document): void {
  const refuse = (event: Event) => {
    const isEarly = event.timeStamp < seenFrom || (event.target as Element).closest('.held');
    // What the app itself clicks is nobody's answer.
    if (!isEarly || !event.isTrusted) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  // A field that leads to a page opens it as soon as it has the focus.
  for (const type of ['mousedown', 'click']) document.addEventListener(type, refuse, { capture: true });
}

/**
 * Within a page, a second tap would take back what the first has chosen, or hit what has come or moved to its place.
 * One that finds what stood there before the first is meant: the next of several, or an arrow once more.
 */
export function ignoreSecondTaps(document: Document): void {
  let last: Tap | undefined;

  document.addEventListener(
    'click',
    ({ clientX: x, clientY: y, isTrusted, target }) => {
      if (!isTrusted) return;
      const tap: Tap = { x, y, on: controlOf(target), stood: controlsOn(document), seen: Infinity };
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
  /** What could be tapped before it. */
  readonly stood: readonly { readonly place: DOMRect; readonly text: string }[];
  /** When the screen showed what it had changed. */
  seen: number;
}

function isMeant(control: Element, x: number, y: number, { timeStamp }: Event, last: Tap): boolean {
  if (Math.hypot(x - last.x, y - last.y) >= fingertip) return true;
  const isWaiting = timeStamp < last.seen && control === last.on;
  const isSame = last.stood.some(
    ({ place, text }) =>
      x >= place.left &&
      x <= place.right &&
      y >= place.top &&
      y <= place.bottom &&
      text === control.outerHTML,
  );
  return isSame && !isWaiting;
}

const controls = 'a, button, label';

function controlOf(target: EventTarget | null): Element | null {
  return (target as Element).closest(controls);
}

/** To ask for the place of what lies far down a long list would have it laid out first. Older iPhones can't tell. */
function controlsOn(document: Document): Tap['stood'] {
  return [...document.querySelectorAll<Element & Partial<Pick<Element, 'checkVisibility'>>>(controls)]
    .filter((control) => control.checkVisibility?.({ contentVisibilityAuto: true }) ?? true)
    .map((control) => ({ place: control.getBoundingClientRect(), text: control.outerHTML }));
}

function hold(element: HTMLElement, change: number) {
  const count = (held.get(element) ?? 0) + change;
  held.set(element, count);
  // A class, since the framework's menu clears the styles of what it pushes aside.
  element.classList.toggle('held', count > 0);
}

/** Completes when what has just changed is on the screen. */
function drawn(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
}
