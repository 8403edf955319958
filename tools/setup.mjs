// Makes a fresh clone ready to run: the locked packages and a browser. It uses nothing but Node.js.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import process from 'node:process';
import { fileURLToPath } from 'node:url';
import { findBrowser } from '../desktop/browser.mjs';

const root = fileURLToPath(new URL('..', import.meta.url));
const stamp = `${root}node_modules/.saltmere-lock`;

/** @param {string} message @returns {never} */
function fail(message) {
  console.error(message);
  process.exit(1);
}

/** @param {string} command @param {string[]} args */
function run(command, args) {
  const result = spawnSync(command, args, { cwd: root, stdio: ['ignore', 'inherit', 'inherit'] });
  return result.status === 0;
}

function installPackages() {
  const wanted = createHash('sha256')
    .update(readFileSync(`${root}package-lock.json`))
    .digest('hex');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  console.log('Installing packages…');
  const npm = process.env.npm_execpath;
  const args = ['ci', '--include=dev', '--no-audit', '--no-fund'];
  const installed = npm ? run(process.execPath, [npm, ...args]) : run('npm', args);
  if (!installed) fail('The packages could not be installed: see the messages of npm above.');
  writeFileSync(stamp, wanted);
}

function installBrowser() {
  if (findBrowser()) return;
  if (process.env.SALTMERE_BROWSER) fail('SALTMERE_BROWSER names no program that can be started.');
  const isDebianRoot = existsSync('/etc/debian_version') && process.getuid?.() === 0;
  if (isDebianRoot) {
    console.log('Installing Chromium…');
    // The interface speaks Chinese by default, which a bare machine has no letters for.
    const packages = ['chromium', 'fonts-noto-cjk'];
    if (
      run('apt-get', ['update']) &&
      run('apt-get', ['install', '-y', '--no-install-recommends', ...packages])
    )
      return;
  }
  fail('SALTMERE needs Chromium, Chrome or Edge: install one, or name its program in SALTMERE_BROWSER.');
}

installPackages();
installBrowser();
