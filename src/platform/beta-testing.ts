// The testers' builds carry the beta-testing service, which puts itself into the page. Nothing happens without it.
interface BetaTesting {
  begin(token: string): void;
  log?(message: string): void;
}

const service = () => (globalThis as { TestFairy?: BetaTesting }).TestFairy;

/** Says whether the service is there. */
export function startBetaTesting(token: string): boolean {
  service()?.begin(token);
  return !!service();
}

export function logForBetaTesting(message: string): void {
  service()?.log?.(message);
}
