/** Parses an address as a browser does. `undefined` if it isn't one. */
export function addressIn(text: string): URL | undefined {
  try {
    return new URL(text);
  } catch {
    return undefined;
  }
}
