import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** The built page by file name: many may build it at once, and nobody's files are touched. */
export async function buildInMemory(page = 'index.html'): Promise<Map<string, string | Uint8Array>> {
  const result = await build({
    configFile: join(root, 'vite.config.ts'),
    root,
    logLevel: 'warn',
    build: { write: false, minify: false, rolldownOptions: { input: join(root, page) } },
  });
  const files = new Map<string, string | Uint8Array>();
  for (const { output } of [result].flat().filter(part => 'output' in part)) {
    for (const file of output) files.set(file.fileName, file.type === 'chunk' ? file.code : file.source);
  }
  return files;
}
