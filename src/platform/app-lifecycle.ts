import { phone, unattended } from './phone';

type Notify = () => void;

const pauseListeners = new Set<Notify>();
const resumeListeners = new Set<Notify>();
let watching = false;
let away = false;

/** Calls back each time the app goes to the background. Returns a function that ends this. */
export function onPause(notify: Notify): () => void {
  return listen(pauseListeners, notify);
}

/** Calls back each time the app comes back from the background, after the link or message that brought it back. */
export function onResume(notify: Notify): () => void {
  return listen(resumeListeners, notify);
}

/** Calls back each time the phone's back key is pressed. The key then does nothing else. */
export function onBackKey(notify: Notify): void {
  unattended(
    phone?.App.addListener('backButton', () => notify()),
    'listen to the back key',
  );
}

/** Ends the app, if the phone allows it. */
export function exitApp(): void {
  unattended(phone?.App.exitApp(), 'end the app');
}

function listen(listeners: Set<Notify>, notify: Notify): () => void {
  if (!watching) watch();
  watching = true;
  const listener = () => notify();
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Uses `appStateChange`, not `resume`: that comes before the link that has opened the app. */
function watch(): void {
  if (!phone) {
    document.addEventListener('visibilitychange', () => (document.hidden ? leave() : comeBack()));
    return;
  }
  const watching = Promise.all([
    phone.App.addListener('pause', leave),
    phone.App.addListener('appStateChange', ({ isActive }) => {
      if (isActive) comeBack();
    }),
  ]);
  unattended(watching, 'tell when the app comes and goes');
}

function leave(): void {
  if (away) return;
  away = true;
  for (const notify of [...pauseListeners]) notify();
}

function comeBack(): void {
  if (!away) return;
  away = false;
  for (const notify of [...resumeListeners]) notify();
}
