import { phone, platformName, unattended } from './phone';
import { readPreference, savePreference } from './preferences';

/** The message's own fields. `tap` marks one whose tap brought the app forward. */
export type PushMessage = Record<string, unknown> & { tap?: 'background' };

export interface NotificationChannel {
  id: string;
  name: string;
  importance: 1 | 2 | 3 | 4 | 5;
}

/** Apple's token comes only once, when the app starts. A page that is loaded again later has to find it. */
const appleToken = 'applePushToken';

let takeToken: ((token: string) => void) | undefined;

/** Only Android has channels. */
export async function createNotificationChannel(channel: NotificationChannel): Promise<void> {
  if (platformName() === 'android') await phone?.FirebaseMessaging.createChannel(channel);
}

/** Anything but "granted" and "prompt" says that its owner has been asked. */
export async function loadPushPermission(): Promise<string | undefined> {
  return (await phone?.FirebaseMessaging.checkPermissions())?.receive;
}

export async function askForPushPermission(): Promise<boolean> {
  return (await phone?.FirebaseMessaging.requestPermissions())?.receive === 'granted';
}

/** Hands over the current registration token and each later one. A later receiver takes the place of this one. */
export async function receivePushTokens(take: (token: string) => void): Promise<void> {
  if (!phone) return;
  const { FirebaseMessaging } = phone;
  const first = !takeToken;
  takeToken = take;
  if (first) {
    if (platformName() === 'ios') {
      await FirebaseMessaging.addListener('apnsTokenReceived', ({ token }) =>
        unattended(savePreference(appleToken, token), "keep Apple's token"),
      );
    }
    await FirebaseMessaging.addListener('tokenReceived', ({ token }) => takeToken?.(token));
  }
  take((await FirebaseMessaging.getToken()).token);
}

/** The token that Apple knows this iPhone by; empty while its owner does not allow notifications. */
export async function applePushToken(): Promise<string> {
  return ((await loadPushPermission()) === 'granted' && (await readPreference(appleToken))) || '';
}

/** Hands over every message, also the one whose tap started the app. */
export async function onPushMessage(receive: (message: PushMessage) => void): Promise<void> {
  if (!phone) return;
  const { FirebaseMessaging } = phone;
  await FirebaseMessaging.addListener('notificationReceived', ({ notification }) =>
    receive({ ...(notification.data as PushMessage) }),
  );
  await FirebaseMessaging.addListener('notificationActionPerformed', ({ notification }) =>
    receive({ ...(notification.data as PushMessage), tap: 'background' }),
  );
}

export function clearShownNotifications(): void {
  unattended(phone?.FirebaseMessaging.removeAllDeliveredNotifications(), 'clear its notifications');
}
