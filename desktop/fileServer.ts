/*
 * Answers HTTP requests with files from one folder. Each URL is decoded to a path, joined to the
 * folder and compared with it before a file is opened; then size and type go out as headers and
 * the content as a stream. Requests that fail a check get a short plain-text answer with status
 * 400, 403 or 404.
 */
import { open } from 'node:fs/promises';
import { createServer as createHttpServer, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';

const SCRIPT = 'text/javascript; charset=utf-8';

const MIME: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': SCRIPT,
  '.mjs': SCRIPT,
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
  '.woff': 'font/woff',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.glb': 'model/gltf-binary',
  '.gltf': 'model/gltf+json',
  '.bin': 'application/octet-stream',
  '.ogg': 'audio/ogg',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.ktx2': 'image/ktx2',
  '.basis': 'image/basis',
};

export function contentType(file: string): string {
  // The keys are lower case, so "X.JS" is looked up as ".js".
  return MIME[extname(file).toLowerCase()] ?? 'application/octet-stream';
}

/** Serves the files of one folder, on the loopback interface and a port that the system chooses. */
export function createServer(folder: string): Promise<Server> {
  const server = createHttpServer((request, response) => {
    // A failure may come after the headers have gone out, when no other status can be sent;
    // dropping the connection tells the client.
    answer(folder, request.url ?? '/', response).catch(() => response.destroy());
  });
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(0, '127.0.0.1', () => {
      server.off('error', reject);
      resolve(server);
    });
  });
}

export function portOf(server: Server): number {
  // The cast holds only while the server listens: before that and after closing, address() is
  // null.
  return (server.address() as AddressInfo).port;
}

async function answer(folder: string, url: string, response: ServerResponse): Promise<void> {
  const path = decodedPath(url);
  if (path === undefined) return refuse(response, 400, 'Bad request');
  // Decoding came first, so that an encoded ".." is caught here too.
  const file = join(folder, path === '/' || path === '' ? '/index.html' : path);
  // The separator keeps out a sibling: "/a/game-old" starts with "/a/game" but not with
  // "/a/game/". `folder` itself must come normalized and without a trailing separator, or nothing
  // matches.
  if (file !== folder && !file.startsWith(folder + sep)) return refuse(response, 403, 'Forbidden');

  const handle = await open(file).catch(() => undefined);
  try {
    const found = await handle?.stat();
    if (!handle || !found?.isFile()) return refuse(response, 404, '404 Not Found');
    response.writeHead(200, {
      'Content-Type': contentType(file),
      'Content-Length': found.size,
      'Cache-Control': 'no-cache',
    });
    // autoClose is off because the finally block closes the handle on each way out, the 404
    // included.
    await pipeline(handle.createReadStream({ autoClose: false }), response);
  } finally {
    await handle?.close();
  }
}

function decodedPath(url: string): string | undefined {
  try {
    return decodeURIComponent(new URL(url, 'http://127.0.0.1').pathname);
  } catch {
    return undefined;
  }
}

function refuse(response: ServerResponse, status: number, text: string): void {
  response.writeHead(status, { 'Content-Type': 'text/plain; charset=utf-8' });
  response.end(text);
}
