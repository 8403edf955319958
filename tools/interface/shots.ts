/*
 * Serves the interface's preview page and photographs its states in a browser. Names from the
 * command line are checked before anything starts. Then every language and size gets a page of its
 * own, which is loaded afresh for each state, so that no scene builds on the one before. One state
 * makes four pictures.
 */
import { mkdirSync } from 'node:fs';
import process from 'node:process';
import { createServer } from 'vite';
import { launchBrowser } from '../browserPage.ts';

// Pictures of every state of the interface, in both languages and at the window's usual and smallest size:
//   npx tsx tools/interface/shots.ts [state…]

const STATES = [
  'play',
  'boat',
  'diving',
  'ocean',
  'shore',
  'sky',
  'camera',
  'effects',
  'performance',
  'menu',
  'help',
  'start',
  'photo',
  'purse',
  'aboard',
  'cast',
  'bite',
  'fight',
  'strain',
  'cooler',
  'coolerEnd',
  'sale',
  'shop',
  'catch',
  'record',
  'noRoom',
  'guide',
  'guideKeys',
  'guidePlaces',
  'tip',
];
const SIZES = [
  { width: 1440, height: 900 },
  { width: 1024, height: 640 },
];

const wanted = process.argv.slice(2);
const unknown = wanted.filter(state => !STATES.includes(state));
if (unknown.length) {
  console.error(`No state ${unknown.join(', ')}. There are: ${STATES.join(' ')}`);
  process.exit(1);
}
mkdirSync('shots', { recursive: true });
/**
 * Port 0 takes any free one, so the address is known only after `listen`.
 */
const server = await createServer({ server: { port: 0 }, logLevel: 'error' });
await server.listen();
const origin = server.resolvedUrls?.local[0];
const browser = await launchBrowser();
for (const language of ['zh', 'en']) {
  for (const viewport of SIZES) {
    const page = await browser.newPage({ viewport });
    page.on('pageerror', error => console.error(error));
    page.on('console', message => message.type() === 'error' && console.error(message.text()));
    // Runs before the page's own scripts at every load, so the interface already starts in this
    // language.
    await page.addInitScript(value => localStorage.setItem('saltmere.settings.language', value), language);
    for (const state of wanted.length ? wanted : STATES) {
      await page.goto(`${origin}tools/interface/index.html`);
      // The page sets `__scene` last, when all its scenes exist.
      await page.waitForFunction('window.__scene');
      await page.evaluate(`__scene('${state}')`);
      // Leaves time for what opens late: the menu is clicked only after 500 ms.
      await page.waitForTimeout(1300);
      await page.screenshot({ path: `shots/ui-${state}-${language}-${viewport.width}.png` });
    }
    await page.close();
  }
}
await browser.close();
await server.close();
