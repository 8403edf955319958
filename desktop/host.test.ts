/*
 * Tries the desktop host with real files, sockets and a headless browser. The tests share one
 * temporary folder, filled before the first and removed after the last. What a page has stored is
 * learnt from the URLs it requests, which the tests pick up as events of the host's own server.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import type { Server } from 'node:http';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { BrowserShell } from './BrowserShell.ts';
import { createServer, portOf } from './fileServer.ts';
import { type Host, startHost } from './host.ts';
import { claimInstance } from './singleInstance.ts';

const folder = mkdtempSync(join(tmpdir(), 'saltmere-'));
const game = join(folder, 'game');
afterAll(() => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }));

/** The page says what an earlier start has left, and leaves something itself. */
const PAGE = `<script>
  fetch('/found-' + localStorage.getItem('save'));
  localStorage.setItem('save', 'fish');
</script>`;

beforeAll(() => {
  mkdirSync(join(game, 'assets'), { recursive: true });
  writeFileSync(join(game, 'index.html'), PAGE);
  writeFileSync(join(game, 'X.JS'), 'let x;');
  writeFileSync(join(game, 'noise.blob'), 'noise');
  writeFileSync(join(folder, 'package.json'), '{}');
});

/** A client library would tidy the path first. */
function rawGet(server: Server, path: string): Promise<string> {
  const socket = connect(portOf(server), '127.0.0.1');
  // "Connection: close" makes the server end the socket after its answer; without that, text()
  // would wait for more.
  socket.write(`GET ${path} HTTP/1.1\r\nHost: x\r\nConnection: close\r\n\r\n`);
  return text(socket);
}

test('the file server answers with files of its folder and nothing else', async () => {
  const server = await createServer(game);
  // The URL parser keeps "%2e%2e%2fpackage.json" as one segment. Decoded and joined, it points at
  // the package.json beside the game folder, so the answer is 403 although that file exists. "%zz"
  // can't be decoded in a path, but does no harm in a query, which is dropped first.
  const cases: [path: string, status: number, part: string][] = [
    ['/', 200, 'text/html; charset=utf-8'],
    ['/index.html?fly&x=%zz', 200, PAGE],
    ['/X.JS', 200, 'text/javascript; charset=utf-8'],
    ['/noise.blob', 200, 'application/octet-stream'],
    ['/assets', 404, '404 Not Found'],
    ['/%2e%2e%2fpackage.json', 403, 'Forbidden'],
    ['/%zz', 400, 'Bad request'],
    ['/%00', 404, '404 Not Found'],
    ['/', 200, 'no-cache'],
  ];
  for (const [path, status, part] of cases) {
    const answer = await rawGet(server, path);
    expect(answer, path).toContain(`HTTP/1.1 ${status} `);
    expect(answer, path).toContain(part);
  }
  server.close();
});

test('what the page stores is there at the next start, and a second start finds the first', async () => {
  const shell = new BrowserShell({ folder: join(folder, 'data'), headless: true });
  const found: string[] = [];
  // Both rounds use the same data folder: the first page reads null and stores "fish", which the
  // second has to find.
  for (const _start of [1, 2]) {
    const host = (await startHost(shell, game)) as Host;
    await new Promise<void>(resolve => {
      host.server.on('request', ({ url }) => {
        if (!url?.startsWith('/found-')) return;
        found.push(url);
        resolve();
      });
    });
    expect(await startHost(shell, game)).toBeUndefined();
    await host.window.close();
    // The claim on the data folder is given up before this resolves; otherwise the next round's
    // startHost would return undefined.
    await host.ended;
  }
  expect(found).toEqual(['/found-null', '/found-fish']);
});

test('of two starts after a game that was killed one runs, also in a deep folder', async () => {
  // The deep name alone has 150 characters, more than the 90 that a socket path may have, so
  // outside Windows the socket moves to the system's temporary folder.
  for (const name of ['killed', 'deep/'.repeat(30)]) {
    const data = join(folder, name);
    mkdirSync(data, { recursive: true });
    const calls = vi.fn();
    const servers = await Promise.all([claimInstance(data, calls), claimInstance(data, calls)]);
    const running = servers.filter(server => server !== undefined);
    expect(running).toHaveLength(1);
    expect(await claimInstance(data, calls)).toBeUndefined();
    expect(calls).toHaveBeenCalled();
    running[0].close();
  }
});

test('a browser that ends at once tells why', async () => {
  const program = join(folder, 'browser.sh');
  writeFileSync(program, '#!/bin/sh\necho "no display" >&2\nexit 3\n', { mode: 0o755 });
  vi.stubEnv('SALTMERE_BROWSER', program);
  const shell = new BrowserShell({ folder: join(folder, 'unused'), headless: true });
  // A dot doesn't match a line break, so the exit code has to stand on one line and what the
  // program wrote to standard error at the start of the next.
  await expect(shell.openWindow({ port: 1, width: 1, height: 1 })).rejects.toThrow(
    /ended with 3.*\nno display/,
  );
  vi.unstubAllEnvs();
});

test('a start that fails is told in a box, also when the user data folder is the cause', async () => {
  // index.html is a file, so no folder can be made below it. The log swallows its own failure
  // there; the box has to come from startHost.
  const shell = {
    name: 'test',
    version: '1',
    userDataFolder: join(game, 'index.html', 'no-folder'),
    openWindow: vi.fn(),
    showError: vi.fn(),
  };
  await expect(startHost(shell, game)).rejects.toThrow();
  expect(shell.showError).toHaveBeenCalledWith('盐沼港启动失败', expect.stringContaining('no-folder'));
});
