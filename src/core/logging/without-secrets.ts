// A launch link can carry another one inside it, encoded once more for each step.
const secret = /\b(otp|token|password)(=|%(?:25)*3D|"\s*:\s*")([^&"\s%]+)/gi;

/** The same text, with passwords and tokens blotted out. */
export function withoutSecrets(text: string): string {
  return text.replace(secret, '$1$2[hidden]');
}
