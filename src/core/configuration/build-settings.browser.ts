/*
 * Supplies the settings of a build that runs in the browser, with its servers and web sites on the
 * host that served the page. The four server types share one `ServerAddresses` object, so choosing
 * another type leads to the same addresses.
 */
import { type BuildSettings, type ServerAddresses } from './settings';

/**
 * Worked out once, as the module loads, so a port takes effect only when the page is loaded with
 * it.
 */
const host = `${location.protocol}//${location.hostname}:${Number(chosenPort() ?? '8101')}`;
const developmentServer: ServerAddresses = {
  apiEndpoint: `${host}/wexmoor-web`,
  forgotPasswordURL: `${host}/access/forgotPassword`,
  forgotUsernameUrl: `${host}/access/forgotUsername`,
};

export const buildSettings: BuildSettings = {
  servers: {
    production: developmentServer,
    INT: developmentServer,
    STG: developmentServer,
    custom: developmentServer,
  },
  webSites: { business: `${host}/business`, stores: `${host}/stores`, rewards: `${host}/rewards` },
  loginSettingsEnabled: false,
  appStoreLinks: {
    vantelle: 'https://apps.apple.com/nz/app/vantelle/id0000000000',
    kestrow: 'https://apps.apple.com/nz/app/kestrow/id0000000000',
    ostrel: 'https://apps.apple.com/nz/app/ostrel/id0000000000',
  },
  serviceTeamPhoneNumber: '0800 555 010',
  testFairyAppToken: '',
};

/** `?recordServerPort=8123` holds until the tab is closed, so that the app can restart itself. */
function chosenPort(): string | null {
  const key = 'recordServerPort';
  const asked = new URLSearchParams(location.search).get(key);
  // Without the parameter, or with an empty one, the port stored earlier in this tab stays in
  // force.
  if (asked) sessionStorage.setItem(key, asked);
  return sessionStorage.getItem(key);
}
