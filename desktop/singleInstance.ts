import { createHash } from 'node:crypto';
import { rm } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { join, resolve } from 'node:path';
import process from 'node:process';

/** The local socket at which a running game listens for a second start with the same folder. */
function socketPath(folder: string): string {
  if (process.platform !== 'win32') return join(folder, 'running');
  return `\\\\.\\pipe\\saltmere-${createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16)}`;
}

/** Calls on a game that runs already; false when there is none. */
function callRunning(path: string): Promise<boolean> {
  return new Promise(answer => {
    const call = connect(path, () => call.end(() => answer(true)));
    call.once('error', () => answer(false));
  });
}

/**
 * Makes this the one game that runs with `folder`, and calls `onSecondStart` whenever another is started.
 * Returns undefined when a game runs already: it has been told.
 */
export async function claimInstance(folder: string, onSecondStart: () => void): Promise<Server | undefined> {
  const path = socketPath(folder);
  try {
    return await listen(path, onSecondStart);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  }
  if (await callRunning(path)) return undefined;
  // Nobody answers: this is left from a game that was ended by force.
  await rm(path, { force: true });
  return listen(path, onSecondStart);
}

function listen(path: string, onSecondStart: () => void): Promise<Server> {
  const server = createServer(call => {
    // The caller may hang up first; the call itself was the message.
    call.on('error', () => {});
    call.end();
    onSecondStart();
  });
  return new Promise((done, reject) => {
    server.once('error', reject);
    server.listen(path, () => done(server));
  });
}
