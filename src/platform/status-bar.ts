import { phone, unattended } from './phone';

export type StatusBarText = 'lightText' | 'darkText';

/** The page is drawn under the bar, and shows through it where the bar has no colour. */
export function layStatusBarOverPage(): void {
  unattended(phone?.StatusBar.setOverlaysWebView({ overlay: true }), 'lay the status bar over the page');
}

/** Takes "#rgb", "#rrggbb" and "#rrggbbaa". */
export function setStatusBarColour(colour: string): void {
  const full = colour.length === 4 ? colour.replace(/[^#]/g, '$&$&') : colour;
  unattended(phone?.StatusBar.setBackgroundColor({ color: full }), 'colour the status bar');
}

export function setStatusBarText(text: StatusBarText): void {
  if (!phone) return;
  // The plug-in names a style for the background it suits.
  const style = text === 'darkText' ? phone.Style.Light : phone.Style.Dark;
  unattended(phone.StatusBar.setStyle({ style }), 'set the text of the status bar');
}
