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
export function letSee(): void {
  void holdTouches(document.body, async () => {
    await drawn();
    seenFrom = performance.now() + glance;
    await new Promise((resolve) => setTimeout(resolve, glance));
  });
}

/** What is in the element takes no touch until the work is done: who taps twice means once. */
export async function holdTouches<T>(element: HTMLElement, work: () => Promise<T>): Promise<T> {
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
export function refuseEarlyClicks(document: Document): void {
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
 * Within a page, a second tap would take back what the first has chosen, or hit what has moved to its place. One that
 * finds all as before is meant, as on an arrow.
 */
export function refuseSecondTaps(document: Document): void {
  const found = (target: EventTarget | null) => (target as Element).closest('a, button, label')?.outerHTML;
  let last: { x: number; y: number; found?: string; seen: number } = { x: 0, y: 0, seen: 0 };

  document.addEventListener(
    'click',
    ({ clientX: x, clientY: y, target }) => {
      const tap = { x, y, found: found(target), seen: Infinity };
      last = tap;
      void drawn().then(() => (tap.seen = performance.now()));
    },
    { capture: true },
  );
  document.addEventListener(
    'touchend',
    (event) => {
      const { clientX, clientY } = event.changedTouches[0];
      const isNear = Math.hypot(clientX - last.x, clientY - last.y) < fingertip;
      const since = event.timeStamp - last.seen;
      const isSecond = since < 0 || (since < glance && found(event.target) !== last.found);
      if (isNear && isSecond) event.preventDefault();
    },
    { capture: true, passive: false },
  );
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
