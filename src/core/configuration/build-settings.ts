import { type BuildSettings } from './settings';

/** `npm run build:device` puts the contents of the settings file in its place. */
declare const deviceSettings: BuildSettings;

export const buildSettings = deviceSettings;
