import { phone, platformName, unattended } from './phone';

/** The message's own fields. `tap` marks one whose tap brought the app forward. */
export type PushMessage = Record<string, unknown> & { tap?: 'background' };

export interface NotificationChannel {
  id: string;
  name: string;
  importance: 1 | 2 | 3 | 4 | 5;
}

let takeToken: ((token: string) => void) | undefined;
let appleToken = '';

/** Only Android has channels. */
export async function createNotificationChannel(channel: NotificationChannel): Promise<void> {
  if (platformName() === 'android') await phone?.PushNotifications.createChannel(channel);
}

export async function hasPushPermission(): Promise<boolean> {
  return (await phone?.PushNotifications.checkPermissions())?.receive === 'granted';
}

export async function askForPushPermission(): Promise<boolean> {
  return (await phone?.PushNotifications.requestPermissions())?.receive === 'granted';
}

/** Hands over the current registration token and each later one. A later receiver takes the place of this one. */
export async function receivePushTokens(take: (token: string) => void): Promise<void> {
  if (!phone) return;
  const { PushNotifications } = phone;
  const first = !takeToken;
  takeToken = take;
  if (first) {
    await PushNotifications.addListener('registration', ({ value }) =>
      unattended(passOn(value), 'give its registration token'),
    );
    await PushNotifications.addListener('registrationError', ({ error }) =>
      console.error('Registration for push messages failed: ', error),
    );
  }
  await PushNotifications.register();
}

/** An iPhone registers with Apple first, and gets the token that messages are sent to in exchange. */
async function passOn(token: string): Promise<void> {
  if (phone && platformName() === 'ios') {
    appleToken = token;
    token = (await phone.FCM.getToken()).token;
  }
  takeToken?.(token);
}

/** The token that Apple knows this iPhone by; empty while its owner does not allow notifications. */
export async function applePushToken(): Promise<string> {
  return (await hasPushPermission()) ? appleToken : '';
}

/** Hands over every message, also the one whose tap started the app. */
export async function onPushMessage(receive: (message: PushMessage) => void): Promise<void> {
  if (!phone) return;
  const { PushNotifications } = phone;
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) => receive({ ...data }));
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    receive({ ...notification.data, tap: 'background' }),
  );
}

export function clearShownNotifications(): void {
  unattended(phone?.PushNotifications.removeAllDeliveredNotifications(), 'clear its notifications');
}
