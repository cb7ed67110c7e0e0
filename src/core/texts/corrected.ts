/** Whether a text means the same, since no more than one letter was put right. Another digit is another thing. */
export function isCorrected(before: string, after: string): boolean {
  const [was, is] = [before, after].map((text) => text.trim().toLowerCase());
  let same = 0;
  while (same < was.length && was[same] === is[same]) same++;
  const [old, put] = [was.slice(same), is.slice(same)];
  const isOneLetter = old.slice(1) === put || old === put.slice(1) || old.slice(1) === put.slice(1);
  return isOneLetter && ![old, put].some((rest) => /^\d/.test(rest));
}
