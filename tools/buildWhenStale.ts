import { existsSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';

const root = fileURLToPath(new URL('..', import.meta.url));
const SOURCES = ['src', 'assets', 'index.html', 'vite.config.ts', 'package-lock.json'];

/** The latest change below a path. Folders count as well: they change when a file is taken away. */
function lastChange(path: string): number {
  if (!existsSync(path)) return 0;
  const entry = statSync(path);
  if (!entry.isDirectory()) return entry.mtimeMs;
  return Math.max(entry.mtimeMs, ...readdirSync(path).map(name => lastChange(join(path, name))));
}

export async function buildWhenStale(): Promise<void> {
  const built = lastChange(join(root, 'desktop/dist/index.html'));
  if (SOURCES.every(source => lastChange(join(root, source)) < built)) return;
  console.log('Building the game…');
  await build({ root, logLevel: 'warn' });
}
