import { phone, platformName, unattended } from './phone';

/** Calls back with the height of the on-screen keyboard, 0 when it has closed. Gives the way out. */
export function onKeyboardHeight(notify: (height: number) => void): () => void {
  if (!phone) return () => undefined;
  const { Keyboard } = phone;
  const listening = [
    Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => notify(keyboardHeight)),
    Keyboard.addListener('keyboardWillHide', () => notify(0)),
  ];
  unattended(Promise.all(listening), 'watch the keyboard');
  return () => {
    for (const listener of listening)
      unattended(
        listener.then((it) => it.remove()),
        'leave the keyboard alone',
      );
  };
}

/** The bar above the keyboard of an iPhone, with a button that closes it. */
export function showKeyboardBar(isVisible: boolean): void {
  if (platformName() === 'ios') {
    unattended(phone?.Keyboard.setAccessoryBarVisible({ isVisible }), 'show the bar above the keyboard');
  }
}
