/** The parameters with which one of the co-operative's apps launches another. */
export const launchParameterNames = [
  'originatingApp',
  'destination',
  'userName',
  'userId',
  'farmId',
  // The id of a request for a password. The response contains it, too.
  'requestId',
] as const;

/** "request-otp" asks for a one-time password for `targetApp`, which was launched with the original link. */
const allNames = [...launchParameterNames, 'otp', 'targetApp', 'originalLaunchQueryString'] as const;

export type LaunchParameters = Partial<Record<(typeof allNames)[number], string>>;

/** The query of a launch address. */
export function launchQueryOf(parameters: LaunchParameters | URLSearchParams): string {
  // Not every app reads a "+" as a space.
  return String(new URLSearchParams(parameters)).replaceAll('+', '%20');
}

/** All parameters of another app's launch, also those that only that app knows. */
export function allParametersOf(query: string): LaunchParameters {
  return Object.fromEntries(new URLSearchParams(query));
}

/** Reads the query of a launch link. Unknown parameters are left out. */
export function launchParametersOf(query: string): LaunchParameters {
  const given = new URLSearchParams(query);
  return Object.fromEntries(allNames.flatMap((name) => (given.has(name) ? [[name, given.get(name)]] : [])));
}
