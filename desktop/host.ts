/*
 * Starts the desktop game and ties together the claim to be the only running instance, the file
 * server and the window. They are made in that order: the claim decides whether the others are
 * made at all, and the window needs the server's port. A single function releases whatever exists
 * by then, both after a failure and once the window has closed.
 */
import type { Server } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import type { DesktopShell, DesktopWindow } from './DesktopShell.ts';
import { createServer, portOf } from './fileServer.ts';
import { createLog } from './log.ts';
import { claimInstance } from './singleInstance.ts';

/** The built game, beside this script. */
export const GAME_FOLDER = fileURLToPath(new URL('dist', import.meta.url));

const WINDOW = { width: 1440, height: 900 };

export interface Host {
  server: Server;
  window: DesktopWindow;
  /** Resolves when the window has closed and the server with it. */
  ended: Promise<void>;
}

/** Serves the game and opens its window. Undefined when the game runs already, or could not be started. */
export async function startHost(shell: DesktopShell, folder = GAME_FOLDER): Promise<Host | undefined> {
  const log = createLog(shell.userDataFolder);
  log(`app ready, ${shell.name}=${shell.version}`);
  await wait(300);

  // Declared ahead of the claim, since a second start may call before there is a window; that call
  // is then only logged.
  let window: DesktopWindow | undefined;
  let instance: Awaited<ReturnType<typeof claimInstance>>;
  let server: Server | undefined;
  const end = () => {
    server?.close();
    // close() only stops new connections; those still open would keep the server alive.
    server?.closeAllConnections();
    instance?.close();
  };
  try {
    instance = await claimInstance(shell.userDataFolder, () => {
      log('second start: the window comes to the front');
      window?.focus().catch((error: Error) => log(`focus failed: ${error.message}`));
    });
    if (!instance) {
      log('the game runs already');
      return undefined;
    }
    server = await createServer(folder);
    const port = portOf(server);
    log(`server listening on port ${port}`);
    window = await shell.openWindow({ ...WINDOW, port });
    log(`window created, loading http://127.0.0.1:${port}`);
    const ended = window.closed.then(() => {
      log('window closed');
      log('all windows closed');
      end();
    });
    return { server, window, ended };
  } catch (error) {
    // Released before the box is shown, so that a new start isn't turned away while the box waits.
    end();
    const text = error instanceof Error ? (error.stack ?? error.message) : String(error);
    log(`FATAL: ${text}`);
    await shell.showError('盐沼港启动失败', text);
    throw error;
  }
}
