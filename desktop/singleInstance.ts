import { createHash, randomBytes } from 'node:crypto';
import { rmSync, statSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import process from 'node:process';
import { setTimeout as wait } from 'node:timers/promises';

/** Systems cut longer socket paths off, or refuse them; a few more letters still have to fit behind it. */
const LONGEST_PATH = 90;
/** Milliseconds within which two starts at the same moment have both taken the socket's place. */
const SETTLE_TIME = 150;

/** The local socket at which a running game listens for a second start with the same folder. */
function socketPath(folder: string): string {
  const id = createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16);
  if (process.platform === 'win32') return `\\\\.\\pipe\\saltmere-${id}`;
  const path = join(folder, 'running');
  return Buffer.byteLength(path) <= LONGEST_PATH ? path : join(tmpdir(), `saltmere-${id}`);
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
  if (await callRunning(path)) return undefined;
  if (process.platform === 'win32') return listen(path, onSecondStart);

  // The socket's file may be left from a game that was ended by force. Moving ours onto it is one step, and of
  // several starts at the same moment the last one keeps the place.
  const own = `${path}-${randomBytes(4).toString('hex')}`;
  const server = await listen(own, onSecondStart);
  const { ino } = statSync(own);
  await rename(own, path);
  const isOurs = () => statSync(path, { throwIfNoEntry: false })?.ino === ino;
  server.once('close', () => {
    if (isOurs()) rmSync(path, { force: true });
  });
  await wait(SETTLE_TIME);
  if (isOurs()) return server;
  server.close();
  await callRunning(path);
  return undefined;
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
