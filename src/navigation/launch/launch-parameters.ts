/** What travels when one of the co-operative's apps launches another, each a text. */
export const launchParameterNames = [
  'originatingApp',
  'destination',
  'userName',
  'userId',
  'farmId',
  // Made up by an app that asks for a password: its answer brings it back.
  'requestId',
] as const;

/** "request-otp" asks for a one-time password for `targetApp`, which was launched with the original link. */
const allNames = [...launchParameterNames, 'otp', 'targetApp', 'originalLaunchQueryString'] as const;

export type LaunchParameters = Partial<Record<(typeof allNames)[number], string>>;

/** The query of a launch address. */
export function launchQueryOf(parameters: LaunchParameters | URLSearchParams): string {
  // Not every reader takes a "+" for a space.
  return String(new URLSearchParams(parameters)).replaceAll('+', '%20');
}

/** What another app was launched with, its own parameters included. */
export function allParametersOf(query: string): LaunchParameters {
  return Object.fromEntries(new URLSearchParams(query));
}

/** Reads the query of a launch link. What else a link may hold is nobody's business here. */
export function launchParametersOf(query: string): LaunchParameters {
  const given = new URLSearchParams(query);
  return Object.fromEntries(allNames.flatMap((name) => (given.has(name) ? [[name, given.get(name)]] : [])));
}
