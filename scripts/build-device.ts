// Builds the app for phones with the addresses and keys of a settings file:
// `npm run build:device my-settings.json`, or the file that VANTELLE_SETTINGS names.
// device-settings.example.json shows what stands in one; a real one holds keys and stays out of the repository.
import { copyFileSync, readFileSync } from 'node:fs';

import { run } from './tools.ts';

const file = process.argv[2] ?? process.env.VANTELLE_SETTINGS;
if (!file) stop('Name the settings file: npm run build:device device-settings.example.json');

const settings = JSON.parse(readFileSync(file, 'utf8'));
const missing = missingIn(settings, JSON.parse(readFileSync('device-settings.example.json', 'utf8')));
if (missing.length) stop(`${file} lacks ${missing.join(', ')}`);
if (!settings.servers.production.apiEndpoint.startsWith('https://')) {
  stop('Farm records and passwords travel over https only: see servers.production.apiEndpoint');
}

const define = `deviceSettings=${JSON.stringify(settings)}`;
if (!run('ng', 'build', '--configuration=device', '--progress=false', '--define', define)) process.exit(1);
copyFileSync(file, 'dist/device-settings.json');

/** The names of all values that are missing in the settings. */
function missingIn(settings: Record<string, unknown>, example: object, path = ''): string[] {
  return Object.entries(example).flatMap(([name, value]) => {
    const given = settings?.[name];
    if (typeof value === 'object') return missingIn(given as never, value, `${path}${name}.`);
    return typeof given === typeof value ? [] : [path + name];
  });
}

function stop(why: string): never {
  console.error(why);
  process.exit(2);
}
