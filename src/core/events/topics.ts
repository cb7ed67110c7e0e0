/**
 * All events, with their payloads.
 *
 * If the type of a payload is in a higher layer, the topic is declared beside that type:
 * `declare module '@/core/events/topics' { interface Topics { 'mob:moved': [mob: Mob] } }`
 */
export interface Topics {
  // A form moves the cursor to a field.
  'animalId:focus': [];
  'birthId:focus': [];

  // Data, synchronisation and status.
  'feed:refreshed': [];
  'syncError:updated': [hasSyncError: boolean];
  'network:connected': [isWifi: boolean];
  'network:disconnected': [];
  /** The app counts as offline for a while. */
  'request:failed': [];
  'app:resumed': [];
  'redPagesPdfStatus:updated': [];
  'serverPreferences:updated': [];
  'paddockSortPreferences:updated': [];

  // Navigation and the add flow.
  navigateToDiaryTimeline: [];
  startAddFlow: [];
  cancelAddFlow: [];
  'pageHeaderComponent:cancelAction': [action: 'cancel'];
  'mhcPushNotification:openedApp': [];
  'supportMilk:open': [];

  // Sign-in, sign-out and upgrade.
  autoLoginRequested: [userName: string, oneTimePassword: string];
  'user:logout-initiated': [askedByUser: boolean, reason?: string | null];
  'user:logout-immediate': [];
  'user:logout-completed': [reason?: string | null];
  'user:upgrade-not-required': [];
  'user:essential-upgrade': [];
  'user:recommended-upgrade': [];
}

export type Topic = keyof Topics;
export type EventHandler<T extends Topic> = (...payload: Topics[T]) => void;
