import process from 'node:process';
import { type Browser, chromium, type Page } from 'playwright';
import { findBrowser, GPU_SWITCHES, HEADLESS_SWITCHES } from '../desktop/browser.mjs';

/** Without a window on the screen, for tools. */
export function launchBrowser(switches: readonly string[] = []): Promise<Browser> {
  return chromium.launch({
    executablePath: findBrowser(),
    args: [...GPU_SWITCHES, ...HEADLESS_SWITCHES, ...switches],
    chromiumSandbox: process.getuid?.() !== 0,
  });
}

/** Opens a page that tells `onMessage` every warning and error, each of them once. */
export async function openPage(
  browser: Browser,
  viewport: { width: number; height: number },
  onMessage: (text: string, isError: boolean) => void,
): Promise<Page> {
  const told = new Set<string>();
  const tell = (text: string, isError: boolean) => {
    // Many faults come back with every frame.
    if (told.has(text)) return;
    told.add(text);
    onMessage(text, isError);
  };
  const page = await browser.newPage({ viewport, reducedMotion: 'reduce' });
  page.on('console', message => {
    const type = message.type();
    if (type !== 'error' && type !== 'warning') return;
    // The text of a failed request leaves out what was asked for.
    const { url } = message.location();
    tell(
      /Failed to load/.test(message.text()) ? `${message.text()} ${url}` : message.text(),
      type === 'error',
    );
  });
  page.on('pageerror', error => tell(error.stack ?? error.message, true));
  page.on('crash', () => tell('The page has crashed.', true));
  return page;
}
