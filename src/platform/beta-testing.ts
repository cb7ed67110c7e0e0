// Only the testers' builds contain the beta-testing service, as a global variable. Otherwise, this does nothing.
interface BetaTesting {
  begin(token: string): void;
  log?(message: string): void;
}

const service = () => (globalThis as { TestFairy?: BetaTesting }).TestFairy;

/** Returns whether the service is there. */
export function startBetaTesting(token: string): boolean {
  service()?.begin(token);
  return !!service();
}

export function logForBetaTesting(message: string): void {
  service()?.log?.(message);
}
