import { phone, platformName, unattended } from './phone';

/** Calls back with the height of the on-screen keyboard, 0 when it closes. Returns a function that ends this. */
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

/** Keeps the focused field on the screen when the keyboard opens, and while a note grows. */
export function keepFieldInSight(): void {
  const sizes = new ResizeObserver(showField);
  document.addEventListener('focusin', ({ target }) => {
    sizes.disconnect();
    if (!isTextField(target)) return;
    sizes.observe(document.body);
    sizes.observe(target);
  });
}

function showField(): void {
  const field = document.activeElement;
  if (!isTextField(field)) return;
  const isLong = field.clientHeight > innerHeight / 2;
  if (!isLong) field.scrollIntoView({ block: 'nearest' });
  // In a long note, the browser itself scrolls to the cursor, except at the end.
  else if (field.selectionEnd === field.value.length) field.scrollIntoView({ block: 'end' });
}

function isTextField(target: EventTarget | null): target is HTMLInputElement | HTMLTextAreaElement {
  return target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
}
