/** Runs inside the measured pages. Times are in milliseconds since the page was requested. */
export interface Stopwatch {
  /** When a finger was last lifted from a button. */
  tapped: number;
  /** How long the screen didn't react to each tap, by the time of the tap. */
  readonly held: Record<number, number>;
  /** When each key was last written to the database. */
  readonly stored: Record<string, number>;
  /** Returns the time at which something visible is on the screen. */
  drawn(selector: string): Promise<number>;
}

declare global {
  interface Window {
    stopwatch: Stopwatch;
  }
}

/** Runs in a page before its own scripts. It can't use anything outside this function. */
export function startStopwatch(): void {
  const stopwatch: Stopwatch = {
    tapped: 0,
    held: {},
    stored: {},
    drawn: (selector) =>
      new Promise((resolve) => {
        // A message comes after the frame that is being prepared when it is sent.
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => resolve(performance.now());
        const look = () => {
          const isSeen = [...document.querySelectorAll(selector)].some((element) =>
            element.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
          );
          if (isSeen) port2.postMessage(null);
          else requestAnimationFrame(look);
        };
        requestAnimationFrame(look);
      }),
  };
  window.stopwatch = stopwatch;
  addEventListener('click', ({ timeStamp }) => (stopwatch.tapped = timeStamp), { capture: true });

  new PerformanceObserver((list) => {
    for (const { name, startTime, duration } of list.getEntries()) {
      if (name === 'click') stopwatch.held[startTime] = duration;
    }
  }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);

  // With a browser's tools attached, logging takes longer than the work itself.
  console.log = () => undefined;

  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    this.transaction.addEventListener('complete', () => {
      stopwatch.stored[String(key)] = performance.now();
    });
    return put.call(this, value, key);
  };
}
