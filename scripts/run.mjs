// Runs every command of the project. It works with any Node from 20 on, installs missing packages, and starts the
// command with the project's own version of Node.
import { spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, readFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const home = fileURLToPath(new URL('..', import.meta.url));
const [command, ...words] = process.argv.slice(2);

installWhatIsMissing();
const path = join(home, 'node_modules', '.bin') + delimiter + process.env.PATH;
const done = spawnSync(
  join(home, 'node_modules', '.bin', 'node'),
  [join(home, 'scripts', `${command}.ts`), ...words],
  {
    cwd: home,
    stdio: 'inherit',
    env: { ...process.env, PATH: path, NODE_OPTIONS: '', NG_CLI_ANALYTICS: 'false' },
  },
);
process.exit(done.status ?? 1);

function installWhatIsMissing() {
  const wanted = join(home, 'package-lock.json');
  const installed = join(home, 'node_modules', '.installed-lock.json');
  if (existsSync(installed) && readFileSync(installed, 'utf8') === readFileSync(wanted, 'utf8')) return;
  console.log('Installing what the project needs …');
  const install = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: home,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (install.status !== 0) process.exit(install.status ?? 1);
  copyFileSync(wanted, installed);
}
