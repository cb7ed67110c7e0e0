const mostSteps = 5;

/** Round whole numbers from 0 to the first that is not below `most`: 0, 1, 2, 3, or 0, 20, 40, 60. */
export function wholeNumberTicks(most: number): number[] {
  let step = 1;
  // 1, 2, 5, 10, 20, 50 …
  for (let turn = 1; most > step * mostSteps; turn++) step *= turn % 3 === 2 ? 2.5 : 2;
  const steps = Math.max(1, Math.ceil(most / step));
  return Array.from({ length: steps + 1 }, (_, index) => index * step);
}
