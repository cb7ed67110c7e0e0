import { buildSettings } from './build-settings';
import { messages } from './messages';

const packageIdentifier = 'nz.co.quenlow.vantelle';

/** Facts that hold for as long as the app runs. Times are in milliseconds. */
export const appConfig = {
  displayName: 'Quenlow Vantelle',
  appShortName: 'TORV',
  /** The record server keeps this app's settings under this name. */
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
    /** For the changes by others to records that are about to be sent. */
    feedListBeforePost: 5_000,
    /** So long the server may be silent. All that a large farm has takes minutes on a slow line. */
    feedListLong: 30_000,
    feedListWhole: 600_000,
    /** Nobody waits for what the queue sends. */
    feedPostQueue: 30_000,
    feedPostLong: 10_000,
    feedPostShort: 5_000,
    registerDevice: 10_000,
    downloadFile: 30_000,
    requestOneTimePassword: 10_000,
  },
  /** The server may store a change just while it answers a download. */
  feedListOverlap: 180_000,
  httpRecentErrorThresholdInMilliseconds: 600_000,
  serviceTeamPhoneNumber: buildSettings.serviceTeamPhoneNumber,
  storageOverallName: 'TORV',
  storageLocalSettingsStoreName: 'LocalSettings',
} as const;
