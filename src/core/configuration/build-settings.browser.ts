import { type BuildSettings, type ServerAddresses } from './settings';

const developmentServer = serverOnPort(chosenPort() ?? '8101');

export const buildSettings: BuildSettings = {
  servers: {
    production: developmentServer,
    INT: developmentServer,
    STG: developmentServer,
    custom: developmentServer,
  },
  loginSettingsEnabled: false,
  appStoreLink: 'https://apps.apple.com/nz/app/vantelle/id0000000000',
  serviceTeamPhoneNumber: '0800 555 010',
  testFairyAppToken: '',
};

export const sessionInBrowserStorage = true;

/** `?recordServerPort=8123` holds until the tab is closed, so that the app can restart itself. */
function chosenPort(): string | null {
  const key = 'recordServerPort';
  const asked = new URLSearchParams(location.search).get(key);
  if (asked) sessionStorage.setItem(key, asked);
  return sessionStorage.getItem(key);
}

function serverOnPort(port: string): ServerAddresses {
  const host = `${location.protocol}//${location.hostname}:${Number(port)}`;
  return {
    apiEndpoint: `${host}/wexmoor-web`,
    forgotPasswordURL: `${host}/access/forgotPassword`,
    forgotUsernameUrl: `${host}/access/forgotUsername`,
  };
}
