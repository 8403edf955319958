// npm run bench -- NAME…: runs the benchmarks in bench/ whose names contain one of the words, or all of them.
// NAME.bench.ts runs in Node, NAME.gpu.bench.ts in the browser; each exports a function that prints its figures.
import { readdirSync } from 'node:fs';
import process from 'node:process';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { Browser } from 'playwright';
import { createServer } from 'vite';
import { launchBrowser } from './browserPage.ts';

const root = fileURLToPath(new URL('..', import.meta.url));
const words = process.argv.slice(2).map(word => word.toLowerCase());
const files = readdirSync(`${root}bench`).filter(file => file.endsWith('.bench.ts'));
const chosen = files.filter(file => !words.length || words.some(word => file.toLowerCase().includes(word)));
if (!chosen.length) {
  console.error(`No benchmark has such a name. There are:\n${files.map(nameOf).join('\n')}`);
  process.exitCode = 1;
}

for (const file of chosen.filter(file => !runsInBrowser(file))) {
  console.log(`\n${nameOf(file)}`);
  const { default: run } = await import(pathToFileURL(`${root}bench/${file}`).href);
  await run();
}
const browserFiles = chosen.filter(runsInBrowser);
if (browserFiles.length) await runInBrowser(browserFiles);

function nameOf(file: string): string {
  return file.replace(/(\.gpu)?\.bench\.ts$/, '');
}

function runsInBrowser(file: string): boolean {
  return file.endsWith('.gpu.bench.ts');
}

async function runInBrowser(names: readonly string[]) {
  const server = await createServer({
    root,
    logLevel: 'error',
    cacheDir: 'node_modules/.vite-bench',
    server: { port: 0, hmr: false, watch: null },
    // Found beforehand, as a package found later reloads the page.
    optimizeDeps: { entries: ['bench/*.ts'] },
  });
  let browser: Browser | undefined;
  try {
    await server.listen();
    browser = await launchBrowser();
    for (const file of names) {
      console.log(`\n${nameOf(file)}`);
      // A page of its own, so that one benchmark's garbage doesn't slow the next.
      const page = await browser.newPage();
      const inspector = await page.context().newCDPSession(page);
      await page.exposeFunction(
        'heapSize',
        async () => (await inspector.send('Runtime.getHeapUsage')).usedSize,
      );
      page.on('console', message => {
        // The dev server's own chatter.
        if (message.type() !== 'debug') console.log(message.text());
      });
      await page.goto(`${server.resolvedUrls?.local[0]}bench/page.html`);
      await page.evaluate(async path => (await import(path)).default(), `/bench/${file}`);
      await page.close();
    }
  } finally {
    await browser?.close();
    await server.close();
  }
}
