// Plain JavaScript without dependencies: the set-up step runs this before any package is installed.
import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import process from 'node:process';

/**
 * What the renderer needs of every browser it runs in. The last switch keeps an adapter's own limits:
 * rounded down to the usual steps they leave 16 sampled textures, too few for a lit material.
 */
export const GPU_SWITCHES = /** @type {const} */ ([
  '--enable-unsafe-webgpu',
  '--ignore-gpu-blocklist',
  '--disable-dawn-features=tiered_adapter_limits',
]);

const NAMES = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'chrome',
];

/** @param {NodeJS.ProcessEnv} env */
function usualPlaces(env) {
  const windowsRoots = [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].filter(
    root => root !== undefined,
  );
  return {
    win32: windowsRoots.flatMap(root => [
      join(root, 'Google/Chrome/Application/chrome.exe'),
      join(root, 'Microsoft/Edge/Application/msedge.exe'),
      join(root, 'Chromium/Application/chrome.exe'),
    ]),
    darwin: ['Google Chrome', 'Chromium', 'Microsoft Edge'].map(
      name => `/Applications/${name}.app/Contents/MacOS/${name}`,
    ),
    linux: ['/snap/bin/chromium', '/opt/google/chrome/chrome'],
  };
}

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

/**
 * Path of a Chromium-family browser: the SALTMERE_BROWSER setting, the PATH, then the usual places.
 * @returns {string | undefined}
 */
export function findBrowser(env = process.env, platform = process.platform) {
  if (env.SALTMERE_BROWSER) return isProgram(env.SALTMERE_BROWSER) ? env.SALTMERE_BROWSER : undefined;
  const ending = platform === 'win32' ? '.exe' : '';
  const onPath = (env.PATH ?? '')
    .split(delimiter)
    .flatMap(folder => NAMES.map(name => join(folder, name + ending)));
  const places = usualPlaces(env);
  const known = platform === 'win32' || platform === 'darwin' ? places[platform] : places.linux;
  return [...onPath, ...known].find(isProgram);
}

/**
 * Without a window Chromium composes pages in software, and then shows no WebGPU canvas: on Linux the
 * system's own OpenGL, with or without a graphics card, lets it.
 */
export const HEADLESS_SWITCHES = process.platform === 'linux' ? ['--use-gl=angle', '--use-angle=gl-egl'] : [];
