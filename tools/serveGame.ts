/*
 * Builds a page in memory, then serves it over HTTP from this machine. Other requests than posts
 * are answered from the build first, then from the assets folder, and otherwise with 404. A post
 * hands its path, as a name, and its unread body to `onPost`.
 */
import { readFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import { join } from 'node:path';
import { contentType, portOf } from '../desktop/fileServer.ts';
import { buildInMemory, root } from './buildInMemory.ts';

/** Serves the game as its sources stand now, and hands whatever the page posts to `onPost`. */
export async function serveGame(
  onPost: (name: string, body: IncomingMessage) => Promise<void>,
  page = 'index.html',
) {
  const files = await buildInMemory(page);
  const answer = async (request: IncomingMessage, response: ServerResponse) => {
    // The base only makes the address absolute for `URL`. The query is left out, and the root
    // gives an empty name, which falls back to `page` below.
    const name = decodeURIComponent(new URL(request.url ?? '/', 'http://game').pathname.slice(1));
    if (request.method === 'POST') {
      // The poster gets its answer only once `onPost` has finished; if that fails, the connection
      // is cut instead.
      await onPost(name, request);
      response.end();
      return;
    }
    const path = name || page;
    const body = files.get(path) ?? (await readFile(join(root, 'assets', path)).catch(() => undefined));
    response.writeHead(body === undefined ? 404 : 200, { 'Content-Type': contentType(path) });
    response.end(body);
  };
  const server: Server = createServer((request, response) => {
    answer(request, response).catch(error => {
      console.error(error);
      response.destroy();
    });
  });
  // Port 0 lets the system pick a free one, so the port is known only once the server listens.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  return { server, url: `http://127.0.0.1:${portOf(server)}/` };
}
