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

function checkNode() {
  const { engines } = JSON.parse(readFileSync(`${root}package.json`, 'utf8'));
  const wanted = engines.node.replace('>=', '');
  if (process.versions.node.localeCompare(wanted, 'en', { numeric: true }) >= 0) return;
  fail(`SALTMERE needs Node.js ${wanted} or newer, and this is ${process.versions.node}: see nodejs.org.`);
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

/**
 * Beside the browser: the system's OpenGL, through which the tests show the game without a window, and
 * letters for the interface, which speaks Chinese by default.
 */
const DEBIAN_PACKAGES = ['chromium', 'libegl1', 'libgl1-mesa-dri', 'fonts-noto-cjk'];

/** On Debian, root gets what is missing there. */
function installDebianPackages() {
  if (!existsSync('/etc/debian_version') || process.getuid?.() !== 0) return;
  const query = ['-W', '-f=${db:Status-Abbrev}${Package}\\n', ...DEBIAN_PACKAGES];
  const installed = spawnSync('dpkg-query', query, { encoding: 'utf8' }).stdout ?? '';
  const missing = DEBIAN_PACKAGES.filter(name => !installed.includes(`ii ${name}\n`));
  const wanted = findBrowser() ? missing.filter(name => name !== 'chromium') : missing;
  if (!wanted.length) return;
  console.log(`Installing ${wanted.join(', ')}…`);
  if (run('apt-get', ['update'])) run('apt-get', ['install', '-y', '--no-install-recommends', ...wanted]);
}

function findOrInstallBrowser() {
  if (process.env.SALTMERE_BROWSER && !findBrowser()) {
    fail('SALTMERE_BROWSER names no program that can be started.');
  }
  installDebianPackages();
  if (!findBrowser()) {
    fail('SALTMERE needs Chromium, Chrome or Edge: install one, or name its program in SALTMERE_BROWSER.');
  }
}

checkNode();
installPackages();
findOrInstallBrowser();
