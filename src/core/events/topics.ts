/** All news that travels between subjects: the name it is known by in code, and its topic on the bus. */
export const eventNames = {
  // A record was saved as new, changed or removed.
  treatmentAdded: 'treatment:added',
  treatmentUpdated: 'treatment:updated',
  treatmentRemoved: 'treatment:removed',
  dryCowTreatmentAdded: 'dryCowTreatment:added',
  dryCowTreatmentUpdated: 'dryCowTreatment:updated',
  dryCowTreatmentRemoved: 'dryCowTreatment:removed',
  drenchTreatmentAdded: 'drenchTreatment:added',
  drenchTreatmentUpdated: 'drenchTreatment:updated',
  drenchTreatmentRemoved: 'drenchTreatment:removed',
  teatSalveTreatmentAdded: 'teatSalveTreatment:added',
  teatSalveTreatmentUpdated: 'teatSalveTreatment:updated',
  teatSalveTreatmentRemoved: 'teatSalveTreatment:removed',
  vaccineTreatmentAdded: 'vaccineTreatment:added',
  vaccineTreatmentUpdated: 'vaccineTreatment:updated',
  vaccineTreatmentRemoved: 'vaccineTreatment:removed',
  sickAndDiseasedAdded: 'sickAndDiseased:added',
  sickAndDiseasedUpdated: 'sickAndDiseased:updated',
  sickAndDiseasedRemoved: 'sickAndDiseased:removed',
  agrichemicalApplicationAdded: 'agrichemicalApplication:added',
  agrichemicalApplicationUpdated: 'agrichemicalApplication:updated',
  agrichemicalRemoved: 'agrichemical:removed',
  fertiliserApplicationUpdated: 'fertiliserApplication:updated',
  fertiliserApplicationRemoved: 'fertiliserApplication:removed',
  feedApplicationUpdated: 'feedApplication:updated',
  feedApplicationRemoved: 'feedApplication:removed',
  paddockRemoved: 'paddock:removed',
  paddockNoteUpdated: 'paddockNote:updated',
  paddockNoteRemoved: 'paddockNote:removed',
  fertiliserProductCabinetEntryRemoved: 'fertiliserProductCabinetEntry:removed',
  feedProductCabinetEntryRemoved: 'feedProductCabinetEntry:removed',
  agrichemicalProductCabinetEntryRemoved: 'agrichemicalProductCabinetEntry:removed',
  fepActionUpdated: 'fepAction:updated',
  mhcMonthDataUpdated: 'mhcMonthData:updated',
  treatmentTimelineUpdated: 'treatmentTimeline:updated',

  // A picker or a settings page hands back what was chosen.
  diseaseSelected: 'disease:selected',
  drugSelected: 'drug:selected',
  mobNameSelected: 'mobName:selected',
  teatSalveReasonSelected: 'teatSalveReason:selected',
  methodSelected: 'method:selected',
  doseUnitSelected: 'doseUnit:selected',
  plantSelected: 'plant:selected',
  paddockSortCriteriaSelected: 'paddock-sort-criteria:selected',
  applicationProductSelected: 'applicationProduct:selected',
  feedProductSelected: 'feedProduct:selected',
  agrichemicalProductSelected: 'agrichemicalProduct:selected',
  agrichemicalApplicationProductSelected: 'agrichemicalProduct:selected',
  treatmentDoseUpdated: 'treatmentDose:updated',
  vaccineDoseUpdated: 'vaccineDose:updated',
  milkWithholdingUpdated: 'milkWithholding:updated',
  windDetailsUpdated: 'windDetails:updated',
  paddockCoverageUpdated: 'paddockCoverage:updated',
  paddockAreaGrazedUpdated: 'paddockAreaGrazed:updated',
  animalIdFocused: 'animalId:focus',
  birthIdFocused: 'birthId:focus',

  // Data, synchronisation and status.
  feedRefreshed: 'feed:refreshed',
  farmSelected: 'farmSelector:selected',
  recordUpdated: 'record:updated',
  syncErrorUpdated: 'syncError:updated',
  onlineStatusUpdated: 'onlineStatus:updated',
  networkConnected: 'network:connected',
  networkDisconnected: 'network:disconnected',
  appResumed: 'app:resumed',
  redPagesPdfStatusUpdated: 'redPagesPdfStatus:updated',
  serverPreferencesUpdated: 'serverPreferences:updated',
  notificationsUpdated: 'notifications:updated',
  paddockSortPreferencesUpdated: 'paddockSortPreferences:updated',

  // Navigation and the add flow.
  navigateToDiaryTimeline: 'navigateToDiaryTimeline',
  startAddFlow: 'startAddFlow',
  finishAddFlow: 'finishAddFlow',
  cancelAddFlow: 'cancelAddFlow',
  addFlowStatusUpdated: 'addFlowStatusUpdated',
  pageHeaderComponentCancelAction: 'pageHeaderComponent:cancelAction',
  dashboardLandingPageWillEnter: 'dashboardLandingPage:willEnter',
  openedAppFromMhcPushNotification: 'mhcPushNotification:openedApp',
  openSupportTabMilkSection: 'supportMilk:open',

  // Sign-in, sign-out and upgrade.
  autologinRequested: 'autoLoginRequested',
  logoutCompleted: 'user:logout-completed',
  upgradeNotRequired: 'user:upgrade-not-required',
  essentialUpgrade: 'user:essential-upgrade',
  recommendedUpgrade: 'user:recommended-upgrade',
  displayEula: 'user:display-eula',
} as const;

/** The two requests to sign out have no operations of their own: `publish` and `subscribe` take these topics. */
export const signOutTopics = {
  initiated: 'user:logout-initiated',
  immediate: 'user:logout-immediate',
} as const;

/**
 * What travels with a topic; a topic that is not listed carries nothing.
 *
 * Where the type of a payload lives on a higher floor, its topics are listed beside that type:
 * `declare module '@/core/events/topics' { interface TopicPayloads { 'treatment:updated': [treatment: Treatment] } }`
 */
export interface TopicPayloads {
  'disease:selected': [disease: string];
  'drug:selected': [drug: string, category: string, addToCabinet: boolean, originField: string];
  'mobName:selected': [mobName: string];
  'teatSalveReason:selected': [reason: string];
  'method:selected': [method: string];
  'doseUnit:selected': [unit: string];
  'plant:selected': [plant: string];
  'paddock-sort-criteria:selected': [criteria: string];
  /** The type tags of what was saved. */
  'record:updated': [kinds: readonly string[]];
  'syncError:updated': [hasSyncError: boolean];
  'network:connected': [isWifi: boolean];
  addFlowStatusUpdated: [status: AddFlowStatus];
  'pageHeaderComponent:cancelAction': [action: 'cancel'];
  autoLoginRequested: [userName: string, oneTimePassword: string];
  'user:logout-initiated': [askedByUser: boolean, reason?: string | null];
  'user:logout-completed': [reason?: string | null];
}

export type AddFlowStatus = 'NotStarted' | 'Started' | 'Completed';

export type EventName = keyof typeof eventNames;
export type Topic = (typeof eventNames)[EventName] | (typeof signOutTopics)[keyof typeof signOutTopics];
export type PayloadOf<T extends Topic> = T extends keyof TopicPayloads ? TopicPayloads[T] : [];
export type EventHandler<T extends Topic> = (...payload: PayloadOf<T>) => void;
