import { buildSettings } from './build-settings';

/** Messages that are shown in several places. */
export const messages = {
  accessDenied: `You do not have access to Harnwick, please call
                    ${buildSettings.serviceTeamPhoneNumber}, if you believe this is incorrect.`,
  accountNotActivated:
    'Your account has not been activated.  Please activate your account before logging in.',
  deviceOfflineTitle: "You're offline.",
  deviceOffline:
    'Your device appears to be offline or experiencing network issues, please connect and try again.',
  phoneFullTitle: 'Not saved',
  phoneFull:
    'Your phone can’t keep anything new. It is probably full: please make some room on it, then try again.',
  downloadFailed: 'Download failed. Please try again later.',
  noDocumentAvailableToView: 'No document available to view',
  unableToOpenDocument: 'Unable to open document',
  invalidUsernameOrPassword: 'Invalid username or password!',
  noAccessToFarmData: 'You have no access to data for any farm.',
  passwordChanged: 'Your password has been changed, please enter your new password and try again.',
  sendingChanges: 'Sending changes',
  pleaseWait: 'Please wait',
  downloading: 'Downloading',
  serviceUnavailable: 'Service currently unavailable, please try again shortly.',
  refusedButKept: 'Our server has refused this change. Your phone keeps it, and will send it again.',
  refusedAndNotSaved: 'Our server has refused this change, so it is not saved. Please try again.',
  farmLostAndNotSaved: 'You no longer have access to this farm, so nothing was saved.',
  sessionExpired: 'Your session has expired, please re-enter your login details.',
  entriesKept: 'What you have entered is kept.',
  unexpectedError: 'An unexpected error has occurred.',
  pushNotificationsDisabledIOS:
    'Notifications for Vantelle are currently disabled.  If you would like to configure notifications, please enable them in the Settings app first and then try again here.',
  updatingNotificationSettings: 'Updating notification settings',
} as const;
