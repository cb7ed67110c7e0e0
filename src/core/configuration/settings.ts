/** The settings of a build. */
export interface BuildSettings {
  servers: Record<ServerType, ServerAddresses>;
  /** Farmers' web sites, unless the record server sends others. Without a "/" at the end. */
  webSites: { business: string; stores: string; rewards: string };
  /** Lets a tester choose the server on the sign-in page. Without it the production server is always used. */
  loginSettingsEnabled: boolean;
  /** The listings of this app and of its siblings in the iOS app store. */
  appStoreLinks: { vantelle: string; kestrow: string; ostrel: string };
  serviceTeamPhoneNumber: string;
  /** 40 hexadecimal digits. */
  testFairyAppToken: string;
}

export type ServerType = 'production' | 'INT' | 'STG' | 'custom';

/** The record server and the pages of the web portal that belong to it. */
export interface ServerAddresses {
  apiEndpoint: string;
  forgotPasswordURL: string;
  forgotUsernameUrl: string;
}
