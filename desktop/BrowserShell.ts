import { type ChildProcess, spawn } from 'node:child_process';
import { join } from 'node:path';
import process from 'node:process';
import type { Readable, Writable } from 'node:stream';
import { findBrowser, GPU_SWITCHES, HEADLESS_SWITCHES } from './browser.mjs';
import { DebugPipe } from './DebugPipe.ts';
import type { DesktopShell, DesktopWindow, WindowOptions } from './DesktopShell.ts';
import { showErrorBox } from './errorBox.ts';
import { userDataFolder } from './userDataFolder.ts';

/** A page's storage belongs to its address: this one stays the same, whatever port the host was given. */
export const GAME_URL = 'http://saltmere.localhost/';

/** The switches that every browser needs to show the game that is served at a port. */
export function gameSwitches(port: number): string[] {
  return [
    ...GPU_SWITCHES,
    `--host-resolver-rules=MAP saltmere.localhost:80 127.0.0.1:${port}`,
    // Chromium refuses to run as root inside its sandbox.
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
  ];
}

/** Keeps the browser's own messages, questions and services away from the player. */
const QUIET_SWITCHES = [
  '--test-type',
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  '--disable-sync',
  '--disable-component-update',
  '--password-store=basic',
  '--use-mock-keychain',
];

/** Until the page has its first picture the window shows the browser's own background: dark, as the page is. */
const DARK_SWITCHES = ['--force-dark-mode'];
/** On Linux that background comes from the desktop's theme. */
const DARK_ENVIRONMENT = { GTK_THEME: 'Adwaita:dark' };

export interface BrowserShellOptions {
  folder?: string;
  /** Without a window on the screen, for tests. */
  headless?: boolean;
}

/** The user's own Chromium-family browser, opened as an application window with a profile of its own. */
export class BrowserShell implements DesktopShell {
  readonly name = 'node';
  readonly version = process.versions.node;
  readonly userDataFolder: string;
  readonly showError = showErrorBox;
  private readonly _headless: boolean;

  constructor({ folder = userDataFolder(), headless = false }: BrowserShellOptions = {}) {
    this.userDataFolder = folder;
    this._headless = headless;
  }

  async openWindow({ port, width, height }: WindowOptions): Promise<DesktopWindow> {
    const browser = findBrowser();
    if (!browser) throw new Error('SALTMERE needs Chromium, Chrome or Edge, and found none of them.');
    const program = spawn(
      browser,
      [
        ...gameSwitches(port),
        ...QUIET_SWITCHES,
        ...DARK_SWITCHES,
        // While a slow graphics card compiles the game's shaders, Chromium takes it for hung and resets it.
        '--disable-gpu-watchdog',
        ...(this._headless ? ['--headless=new', ...HEADLESS_SWITCHES] : []),
        `--user-data-dir=${join(this.userDataFolder, 'browser')}`,
        `--window-size=${width},${height}`,
        '--remote-debugging-pipe',
        `--app=${GAME_URL}`,
      ],
      {
        stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
        env: { ...process.env, ...DARK_ENVIRONMENT },
      },
    );
    const window = new BrowserWindow(program);
    await window.opened;
    return window;
  }
}

/** Returns what the browser said last: when it can't start, that is the reason. */
function listenToErrors({ stderr }: ChildProcess): () => string {
  let text = '';
  stderr?.setEncoding('utf8').on('data', (more: string) => {
    text = (text + more).slice(-1500);
  });
  return () => text.trim();
}

class BrowserWindow implements DesktopWindow {
  readonly opened: Promise<void>;
  readonly closed: Promise<void>;
  private readonly _pipe: DebugPipe;
  private _page?: string;

  constructor(program: ChildProcess) {
    const [, , , output, input] = program.stdio;
    const lastWords = listenToErrors(program);
    this._pipe = new DebugPipe(output as Writable, input as Readable);
    this.closed = new Promise(resolve => {
      program.once('exit', () => resolve());
      program.once('error', () => resolve());
    });
    this.opened = new Promise((resolve, reject) => {
      program.once('error', reject);
      program.once('exit', code =>
        reject(new Error(`The browser ended with ${code} before its window opened.\n${lastWords()}`.trim())),
      );
      this._pipe.onEvent = (method, params) => {
        if (method === 'Target.targetCreated' && this._sees(params)) resolve();
        if (method === 'Target.targetDestroyed' && params.targetId === this._page) this._quit();
      };
      // It fails only when the browser ends, and that tells more.
      this._pipe.send('Target.setDiscoverTargets', { discover: true }).catch(() => {});
    });
  }

  async focus(): Promise<void> {
    const { windowId } = await this._pipe.send('Browser.getWindowForTarget', { targetId: this._page });
    await this._pipe.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } });
    await this._pipe.send('Target.activateTarget', { targetId: this._page });
  }

  close(): Promise<void> {
    this._quit();
    return this.closed;
  }

  private _sees({ targetInfo }: Record<string, unknown>): boolean {
    const { targetId, type } = targetInfo as { targetId: string; type: string };
    if (type !== 'page') return false;
    this._page ??= targetId;
    return true;
  }

  /** On some systems the browser outlives its last window. */
  private _quit(): void {
    // An answer can't be expected: the browser may have gone already, which is what we want.
    this._pipe.send('Browser.close').catch(() => {});
  }
}
