/*
 * Offers the events of `eventNames` under methods with their own names, which pass the right topic
 * on to the general `subscribe` and `publish`. The constructor makes these methods at run time,
 * while the mapped types tell the compiler about them. Both work out the names separately, so a
 * change to the naming has to be made in both.
 */
import { type EventHandler, type EventName, eventNames, type PayloadOf, type Topic } from './topics';

/** Where an operation's name is not "subscribeTo" or "publish" with the name of the event behind it. */
const ownNames = {
  subscribe: {
    agrichemicalApplicationAdded: 'subscribeToAgrichemicalAdded',
    agrichemicalApplicationUpdated: 'subscribeToArgichemicalUpdated',
    agrichemicalApplicationProductSelected: 'subscribeToAgrichemicalApplicationSelected',
    fertiliserProductCabinetEntryRemoved: 'subscribeToProductCabinetEntryRemoved',
    pageHeaderComponentCancelAction: 'subscribeToPageHeaderCancelAction',
    dashboardLandingPageWillEnter: 'subscribeToDashboardLandingPageEnter',
    openedAppFromMhcPushNotification: 'subscribeOpenedAppFromMhcPushNotification',
    openSupportTabMilkSection: 'subscribeToLaunchSupportMilkSection',
  },
  publish: {
    fertiliserProductCabinetEntryRemoved: 'publishProductCabinetEntryRemoved',
    pageHeaderComponentCancelAction: 'publishPageHeaderCancelAction',
    dashboardLandingPageWillEnter: 'publishDashboardLandingPageEnter',
    openSupportTabMilkSection: 'publishLaunchSupportMilkSection',
  },
} as const;

/**
 * The list picker publishes the topic that it is handed, a spray's product is published as
 * `agrichemicalProductSelected`, and the agreement is shown without anyone asking for it.
 */
const withoutPublish = [
  'agrichemicalApplicationProductSelected',
  'methodSelected',
  'doseUnitSelected',
  'plantSelected',
  'paddockSortCriteriaSelected',
  'displayEula',
] as const satisfies EventName[];

/**
 * The names that are left once those in `withoutPublish` are taken out.
 */
type PublishedName = Exclude<EventName, (typeof withoutPublish)[number]>;
type OwnNames = typeof ownNames;

/**
 * The `as` clause renames each key: to its entry in `ownNames` if it has one, otherwise to the
 * prefix and the capitalised event name.
 */
type SubscribeOperations = {
  [
    K in EventName as K extends keyof OwnNames['subscribe']
      ? OwnNames['subscribe'][K]
      : `subscribeTo${Capitalize<K>}`
  ]: (className: string, handler: EventHandler<(typeof eventNames)[K]>) => string;
};
type PublishOperations = {
  [
    K in PublishedName as K extends keyof OwnNames['publish']
      ? OwnNames['publish'][K]
      : `publish${Capitalize<K>}`
  ]: (className: string, ...payload: PayloadOf<(typeof eventNames)[K]>) => void;
};

/** Gives each event of the table its two operations: `subscribeToFarmSelected`, `publishFarmSelected`. */
abstract class OperationsFromTable {
  constructor() {
    const operations: Record<string, unknown> = {};
    for (const [name, topic] of Object.entries(eventNames)) {
      // `this.subscribe` is looked up only when the method is called, so the subclass may still be
      // under construction here.
      operations[operationName('subscribe', name)] = (className: string, handler: EventHandler<Topic>) =>
        this.subscribe(topic, handler, className);
      // Has to agree with `PublishedName`, or the types would promise a method that doesn't exist.
      if (!(withoutPublish as readonly string[]).includes(name)) {
        operations[operationName('publish', name)] = (className: string, ...payload: PayloadOf<Topic>) =>
          this.publish(className, topic, payload);
      }
    }
    // The methods become properties of the instance, so they hide methods of the same name on a
    // subclass's prototype.
    Object.assign(this, operations);
  }

  /**
   * The class name comes last here but first in `publish`, which also takes the payload as one
   * array.
   */
  abstract subscribe<T extends Topic>(topic: T, handler: EventHandler<T>, className: string): string;
  abstract publish<T extends Topic>(className: string, topic: T, payload: PayloadOf<T>): void;
}

/**
 * The cast is needed as the compiler can't see what `Object.assign` adds. The class stays
 * abstract, so a subclass must supply `subscribe` and `publish`.
 */
export const NamedOperations = OperationsFromTable as abstract new () => OperationsFromTable &
  SubscribeOperations &
  PublishOperations;

function operationName(kind: 'subscribe' | 'publish', event: string): string {
  const own: Record<string, string | undefined> = ownNames[kind];
  const start = kind === 'subscribe' ? 'subscribeTo' : 'publish';
  // 'displayEula' gives 'subscribeToDisplayEula', but 'openSupportTabMilkSection' has its own
  // name, 'subscribeToLaunchSupportMilkSection'.
  return own[event] ?? start + event[0].toUpperCase() + event.slice(1);
}
