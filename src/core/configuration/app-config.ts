import { buildSettings } from './build-settings';
import { messages } from './messages';

const packageIdentifier = 'nz.co.quenlow.vantelle';

/** Constants. Times are in milliseconds. */
export const appConfig = {
  displayName: 'Quenlow Vantelle',
  appShortName: 'TORV',
  /** The name of this app's settings on the record server. */
  appName: packageIdentifier,
  appAppStoreLink: buildSettings.appStoreLinks.vantelle,
  appGooglePlayLink: `market://details?id=${packageIdentifier}`,
  defaultFileStoragePath: 'fileStorage.json',
  testFairyAppToken: buildSettings.testFairyAppToken,
  androidNotificationChannelName: 'Vantelle Notifications',
  upgradeReminderInDaysDefault: 3,
  messages,
  forgotPasswordURL: buildSettings.servers.custom.forgotPasswordURL,
  practicesConfigBaseSettingsType: 'PracticesConfig',
  mpqPastDays: 2,
  practicesConfigSpecVersion: '1',
  requestTimeouts: {
    login: 30_000,
    logout: 10_000,
    /** For the download of others' changes, just before records are posted. The user waits for it. */
    feedListBeforePost: 5_000,
    /** The same before queued records. With older news, they could undo what others have just changed (`longestUnaware`). */
    feedListBeforeQueue: 15_000,
    /** Until the next data arrives: of changes, or of everything. */
    feedListShort: 15_000,
    feedListLong: 30_000,
    /** The whole download of a large farm takes minutes on a slow line. */
    feedListWhole: 600_000,
    /** Longer, since the user doesn't wait for the queue. */
    feedPostQueue: 30_000,
    feedPostLong: 10_000,
    feedPostShort: 5_000,
    registerDevice: 10_000,
    downloadFile: 30_000,
    requestOneTimePassword: 10_000,
  },
  /** Each download repeats so much of the last one: the server may have stored a change just while it responded. */
  feedListOverlap: 180_000,
  httpRecentErrorThresholdInMilliseconds: 600_000,
  serviceTeamPhoneNumber: buildSettings.serviceTeamPhoneNumber,
  storageOverallName: 'TORV',
  storageLocalSettingsStoreName: 'LocalSettings',
} as const;
