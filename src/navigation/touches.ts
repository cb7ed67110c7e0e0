const held = new WeakMap<HTMLElement, number>();

/** Who taps twice means once: what is in the element takes no touch until the work is done. */
export async function holdTouches<T>(element: HTMLElement, work: () => Promise<T>): Promise<T> {
  hold(element, 1);
  try {
    return await work();
  } finally {
    hold(element, -1);
  }
}

function hold(element: HTMLElement, change: number) {
  const count = (held.get(element) ?? 0) + change;
  held.set(element, count);
  element.style.pointerEvents = count ? 'none' : '';
}
