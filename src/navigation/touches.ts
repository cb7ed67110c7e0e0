/** So long has to be seen what takes an answer: who taps twice, or a moment too late, meant what was there before. */
const glance = 400;
const held = new WeakMap<HTMLElement, number>();
/** When all that is on the screen has been seen for that long. */
let seenFrom = 0;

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
