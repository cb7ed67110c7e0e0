/** Says that records of the user's own farms wait on this phone. */
export function ownWaitingText(count: number): string {
  return waitingText(count, '', 'sent now, or when somebody from the farm next logs in on this phone');
}

/** The same of farms to which the user has no access any more. Takes the counts by the farms' ids. */
export function lostWaitingTexts(counts: ReadonlyMap<number, number>): string[] {
  return [...counts].map(([farmId, count]) =>
    waitingText(count, ` of farm ${farmId}`, 'sent when somebody from that farm logs in on this phone'),
  );
}

function waitingText(count: number, ofFarm: string, sent: string): string {
  return count === 1
    ? `1 record${ofFarm} has not been sent yet. It is ${sent}.`
    : `${count} records${ofFarm} have not been sent yet. They are ${sent}.`;
}
