// Starts the built game once through its host's server, in a browser without a window, and fails on any error.
import { GAME_URL, gameSwitches } from '../desktop/BrowserShell.ts';
import { createServer, portOf } from '../desktop/fileServer.ts';
import { GAME_FOLDER } from '../desktop/host.ts';
import { launchBrowser, openPage } from './browserPage.ts';

/** A software GPU needs an easy world. */
const LIGHT = '?scale=0.5&G=16&noVeg&noClouds&noCaustics&noSim&noHaze&noAudio';
const VIEWPORT = { width: 400, height: 250 };
const FRAMES = 5;
/** A software GPU on a busy machine takes minutes; what fails says so at once. */
const PATIENCE = 900_000;

const server = await createServer(GAME_FOLDER);
const browser = await launchBrowser(gameSwitches(portOf(server)));
try {
  await Promise.all([startGame(), startWithoutGpu()]);
  console.log('The built game starts.');
} finally {
  await browser.close();
  server.close();
}

async function startGame() {
  const faults: string[] = [];
  const page = await openPage(browser, VIEWPORT, (text, isError) => {
    // A slow machine says so of every pipeline; everything else is a fault.
    if (!isError && text.includes('did not compile within')) return;
    console.error(text);
    faults.push(text);
  });
  await page.goto(GAME_URL + LIGHT);
  const running = await page.waitForFunction(
    frames => {
      if (document.querySelector('#loader.qx-error')) return 'failed';
      return (window.__app?.engine.frame ?? 0) >= frames && 'running';
    },
    FRAMES,
    { timeout: PATIENCE, polling: 200 },
  );
  if ((await running.jsonValue()) !== 'running' || faults.length) throw new Error('The game has errors.');
}

/** The loading screen says what is wrong, and the page tries again once, not for ever. */
async function startWithoutGpu() {
  const page = await browser.newPage({ viewport: VIEWPORT });
  await page.addInitScript(() => Object.defineProperty(navigator, 'gpu', { value: undefined }));
  let loads = 0;
  page.on('load', () => loads++);
  await page.goto(GAME_URL);
  await page.waitForEvent('load', { timeout: 60_000 });
  await page.locator('#loader.qx-error', { hasText: '不支持 WebGPU' }).waitFor();
  await page.waitForTimeout(2500);
  if (loads !== 2) throw new Error(`Without WebGPU the page was loaded ${loads} times instead of twice.`);
}
