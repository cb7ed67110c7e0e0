// A launch link can carry another one inside it, encoded once more for each step: "=" and "&" are then "%3D" and "%26",
// "%253D" and "%2526" …
const secret = /(^|[^a-z])(otp|token|password)(=|%(?:25)*3D|"\s*:\s*")(?:(?!%(?:25)*26)[^&"\s])+/gi;

/** Returns the text with passwords and tokens blotted out. */
export function withoutSecrets(text: string): string {
  return text.replace(secret, '$1$2$3[hidden]');
}
