import { InjectionToken, isDevMode } from '@angular/core';

import { buildSettings } from './build-settings';

/** "prod" in every build that people use. */
export const BUILD_MODE = new InjectionToken<string>('build.mode', {
  providedIn: 'root',
  factory: buildModeFactory,
});

/** Whether a tester may choose the server on the sign-in page. */
export const BUILD_LOGIN_SETTINGS_ENABLED = new InjectionToken<boolean>('build.login.settings.enabled', {
  providedIn: 'root',
  factory: buildLoginSettingsEnabledFactory,
});

function buildModeFactory(): string {
  const mode = isDevMode() ? 'dev' : 'prod';
  console.log(`buildModeFactory: ${mode}`);
  return mode;
}

function buildLoginSettingsEnabledFactory(): boolean {
  console.log(`buildLoginSettingsEnabledFactory: ${buildSettings.loginSettingsEnabled}`);
  return buildSettings.loginSettingsEnabled;
}
