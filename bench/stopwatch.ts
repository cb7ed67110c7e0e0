/** Runs inside the pages that are measured. Its times are in milliseconds since the page was asked for. */
export interface Stopwatch {
  /** When a finger was last lifted from a button. */
  tapped: number;
  /** How long each tap has kept the screen as it was, by when the finger was lifted. */
  readonly held: Record<number, number>;
  /** When each key was last written to the database, safe from a power cut. */
  readonly stored: Record<string, number>;
  /** Answers when something that a person can see is on the screen. */
  drawn(selector: string): Promise<number>;
}

declare global {
  interface Window {
    stopwatch: Stopwatch;
  }
}

/** Goes into a page before anything else. It has to bring along all that it uses. */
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

  // With a browser's tools attached, a line in the log costs more than the work that it tells of.
  console.log = () => undefined;

  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    this.transaction.addEventListener('complete', () => {
      stopwatch.stored[String(key)] = performance.now();
    });
    return put.call(this, value, key);
  };
}
