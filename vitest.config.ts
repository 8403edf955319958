import { mkdirSync, writeFileSync } from 'node:fs';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findBrowser, GPU_SWITCHES, HEADLESS_SWITCHES } from './desktop/browser.mjs';

/** Called by `src/testing/savePicture.ts` in the browser. */
function writePicture(_context: unknown, name: string, base64: string) {
  mkdirSync('shots', { recursive: true });
  writeFileSync(`shots/${name}.png`, base64, 'base64');
}

/** What needs a GPU or a page. */
const browserTests = 'src/**/*.{gpu,dom}.test.ts';

/** CPU logic is tested in Node, GPU code and the interface in the browser, on a real device. */
export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'cpu',
          include: ['{src,desktop,tools}/**/*.test.ts'],
          exclude: [browserTests, 'desktop/dist/**'],
          testTimeout: 60_000,
        },
      },
      {
        publicDir: 'assets',
        test: {
          name: 'gpu',
          include: [browserTests],
          testTimeout: 60_000,
          // The first shaders of a file compile in its hooks, slowly on a busy machine.
          hookTimeout: 120_000,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            commands: { writePicture },
            provider: playwright({
              launchOptions: { executablePath: findBrowser(), args: [...GPU_SWITCHES, ...HEADLESS_SWITCHES] },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
});
