import { phone, platformName, unattended } from './phone';
import { readPreference, savePreference } from './preferences';

/** The message's own fields. `tap` is set if the user has tapped the notification. */
export type PushMessage = Record<string, unknown> & { tap?: 'background' };

export interface NotificationChannel {
  id: string;
  name: string;
  importance: 1 | 2 | 3 | 4 | 5;
}

/** Apple's token is stored, since it comes only once, when the app starts: the page may be loaded again later. */
const appleToken = 'applePushToken';

let takeToken: ((token: string) => void) | undefined;

/** Only Android has channels. */
export async function createNotificationChannel(channel: NotificationChannel): Promise<void> {
  if (platformName() === 'android') await phone?.FirebaseMessaging.createChannel(channel);
}

/** "granted", "prompt" if the user hasn't been asked yet, or another value if they refused. */
export async function loadPushPermission(): Promise<string | undefined> {
  return (await phone?.FirebaseMessaging.checkPermissions())?.receive;
}

export async function askForPushPermission(): Promise<boolean> {
  return (await phone?.FirebaseMessaging.requestPermissions())?.receive === 'granted';
}

/** Calls back with the current registration token and each later one. Another call replaces the callback. */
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

/** This iPhone's token for Apple's notifications. `""` while the user does not allow them. */
export async function applePushToken(): Promise<string> {
  return ((await loadPushPermission()) === 'granted' && (await readPreference(appleToken))) || '';
}

/** Calls back with each message, also with the one whose tap started the app. */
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
