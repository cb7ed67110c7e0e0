const held = new WeakMap<HTMLElement, number>();
/** The second of two quick taps comes within this time, and would hit a page that is there sooner. */
const doubleTap = 300;

/** Who taps twice means once: what is in the element takes no touch until the work is done. */
export async function holdTouches<T>(element: HTMLElement, work: () => Promise<T>): Promise<T> {
  hold(element, 1);
  const secondTap = new Promise((resolve) => setTimeout(resolve, doubleTap));
  try {
    return await work();
  } finally {
    void secondTap.then(() => hold(element, -1));
  }
}

function hold(element: HTMLElement, change: number) {
  const count = (held.get(element) ?? 0) + change;
  held.set(element, count);
  // A class, since the framework's menu clears the styles of what it pushes aside.
  element.classList.toggle('held', count > 0);
}
