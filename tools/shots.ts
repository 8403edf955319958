/*
 * Turns the command line into pictures of the running game. A server and a browser start together,
 * and one page then goes one of three ways: a stand, the whole page with its interface, or the
 * world driven by the bench. For the world and the stand, raw pixels come back through the server
 * to `keepPicture`, which writes them as PNG; the interface is photographed by the browser itself.
 * `channels` is shared between the two sides, so it must be set before the first picture arrives.
 */
import { mkdirSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import process from 'node:process';
import { buffer } from 'node:stream/consumers';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright';
import { VIEWS } from '../src/app/views.ts';
import { launchBrowser, openPage } from './browserPage.ts';
import { root } from './buildInMemory.ts';
import { writePng } from './picture/writePng.ts';
import { serveGame } from './serveGame.ts';

const HELP = `Photographs the game: npm run shots -- VIEW… [options]
or one component alone: npm run shots -- --stand NAME [options]

  VIEW               a view's name, or a pose as x,y,z,yaw,pitch (metres, radians; yaw 0 looks toward -z),
                     at the hour of the view before it or at --hour
  --size 640x360     pixels of the pictures
  --hour 18.35       time of day, in place of the view's own
  --frames 12        frames before each picture: more let simulations and the picture's history settle;
                     6 are enough for a stand
  --dt 0.0167        seconds that pass with each frame; 0 without it, and then the waves stand still
  --seq 3 --every 10 several pictures of each view, so many frames apart
  --query a,b=1      the game's switches, such as noClouds,noVeg,scale=0.5
  --interface        the whole page with the interface over the game, as the player sees it
  --tag NAME         begins the file names, to keep two states apart

  --stand NAME       what NAME.stand.ts places on the sand or on the sea; its cost is printed too
  --side back,330    front, right, back, left, above, or degrees round it toward the right
  --distance 2,30    metres from its middle; without it the thing fills the picture
  --height 1.6       metres of the eye over the ground
                     Several sides, distances, heights and --hour 8,18.3 give every combination.
  --at POSE          poses on the stand's own island in place of these
                     --query clouds puts clouds in its sky.

Pictures are written to shots/VIEW.png. Errors and warnings of the game are printed.
Negative poses need an equals sign: --at=-70,-2.5,50,2.5,0.25

Views: ${Object.keys(VIEWS).join(' ')}`;

/**
 * An unknown option throws here. Numbers arrive as text and are converted where they are used;
 * `frames` has no default because a stand needs fewer than the world.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    help: { type: 'boolean', short: 'h' },
    size: { type: 'string', default: '640x360' },
    hour: { type: 'string' },
    frames: { type: 'string' },
    dt: { type: 'string', default: '0' },
    seq: { type: 'string', default: '1' },
    every: { type: 'string', default: '1' },
    query: { type: 'string', default: '' },
    tag: { type: 'string', default: '' },
    interface: { type: 'boolean', default: false },
    stand: { type: 'string' },
    side: { type: 'string' },
    distance: { type: 'string' },
    height: { type: 'string' },
    at: { type: 'string', multiple: true, default: [] },
  },
});
/**
 * Poses from `--at` join the views after the positional ones; a stand is given `values.at` alone.
 */
const views = [...positionals, ...values.at];

// Asking for help succeeds, but naming nothing to photograph counts as a failure.
if (values.help || (views.length === 0 && !values.stand)) {
  console.log(HELP);
  process.exit(values.help ? 0 : 1);
}
/** A stand has no simulations that must settle. */
const frames = Number(values.frames ?? (values.stand ? 6 : 12));
const STAND_PAGE = 'src/app/stand/stand.html';
const [width, height] = values.size.split('x').map(Number);
const started = performance.now();
const since = () => `${((performance.now() - started) / 1000).toFixed(1)} s`;
/** The order of the colour channels in the canvas's format. */
let channels = [2, 1, 0];

/** Keeps a picture that the page has sent: its size in two words, then four bytes a pixel. */
async function keepPicture(name: string, body: IncomingMessage) {
  const picture = await buffer(body);
  // Both words are little-endian, and the pixels follow from byte 8.
  const [w, h] = [picture.readUInt32LE(0), picture.readUInt32LE(4)];
  const rgb = new Uint8Array(w * h * 3);
  // Four bytes are read for three written, so the fourth channel is dropped. With the order 2, 1,
  // 0 the bytes 10, 20, 30, 255 become 30, 20, 10.
  for (let from = 8, to = 0; to < rgb.length; from += 4) {
    for (const channel of channels) rgb[to++] = picture[from + channel];
  }
  // A leading dash and the `.bgra` ending go, so `-beach.bgra` becomes `beach.png`. Commas, dots
  // and minus signs stay, which keeps poses readable; a slash turns into an underscore and cannot
  // lead into another folder.
  const path = `shots/${name.replace(/^-|\.bgra$/g, '').replace(/[^\w.,-]/g, '_')}.png`;
  mkdirSync(`${root}shots`, { recursive: true });
  writePng(root + path, w, h, rgb);
  console.log(`${path} after ${since()}`);
}

const [{ server, url }, browser] = await Promise.all([
  serveGame(keepPicture, values.stand ? STAND_PAGE : undefined),
  launchBrowser(),
]);
try {
  // An error marks the run as failed through the exit code but does not stop it, so the remaining
  // pictures can still be taken.
  const page = await openPage(browser, { width, height }, (text, isError) => {
    console.error(`${isError ? 'error' : 'warning'}: ${text}`);
    if (isError) process.exitCode = 1;
  });
  // `a,b=1` becomes `a&b=1`, which spares the user from quoting ampersands in a shell.
  const switches = values.query.replaceAll(',', '&');
  // The stand is asked for first, so `--stand` wins over `--interface`. Only the world gets the
  // `bench` switch.
  if (values.stand) await photographStand(page, `${url}?${switches}`, values.stand);
  else if (values.interface) await photographPage(page, `${url}?${switches}`);
  else await photographWorld(page, `${url}?bench&${switches}`);
} finally {
  // Runs after a failure too; a listening server would otherwise keep the process alive.
  await browser.close();
  server.close();
}

/** Resolves when the game runs, or waits for the bench to drive it. */
async function startGame(page: Page, address: string) {
  await page.goto(address);
  const state = await page.waitForFunction(
    () => {
      // The wait has no time limit, so a failed start must end it with a value of its own.
      if (document.querySelector('#loader.qx-error')) return 'failed';
      // Frame 0 is falsy: without a bench, the wait goes on until the first frame has been
      // counted.
      return (window.__bench || window.__app?.engine.frame) && 'started';
    },
    null,
    { timeout: 0 },
  );
  if ((await state.jsonValue()) === 'failed') throw new Error('The game did not start.');
}

/**
 * What the world and the stand have in common. The hour is left out because the world takes one
 * and a stand a list.
 */
function pictureOptions() {
  return {
    tag: values.tag,
    url,
    size: [width, height] as const,
    frames,
    dt: Number(values.dt),
    seq: Number(values.seq),
    every: Number(values.every),
  };
}

function longestOf(timings: Record<string, number>): string {
  // Stages of up to a second are left out: 2500 ms and 300 ms give only the first, as `2.5 s`, and
  // with no long stage the text is empty.
  const stages = Object.entries(timings).filter(([, ms]) => ms > 1000);
  const longest = stages.map(([stage, ms]) => `${stage} ${(ms / 1000).toFixed(1)} s`);
  return longest.length ? `: ${longest.join(', ')}` : '';
}

async function photographWorld(page: Page, address: string) {
  await startGame(page, address);
  // Asked once the game has started, since `__app` must exist, and before the shots, since
  // `keepPicture` reads the order as they come in.
  if (await page.evaluate(() => window.__app?.gpu.format.startsWith('rgba'))) channels = [0, 1, 2];
  const timings = await page.evaluate(() => window.__app?.timings ?? {});
  console.log(`ready after ${since()}${longestOf(timings)}`);
  // A missing hour stays undefined, as `Number(undefined)` would give NaN.
  const options = {
    ...pictureOptions(),
    hour: values.hour === undefined ? undefined : Number(values.hour),
  };
  // The function runs inside the page and sees nothing of this module, so the names and settings
  // are handed over as arguments.
  await page.evaluate(([names, settings]) => window.__bench?.shots(names, settings), [
    views,
    options,
  ] as const);
}

async function photographStand(page: Page, address: string, name: string) {
  await page.goto(address);
  if (await page.evaluate(() => navigator.gpu.getPreferredCanvasFormat().startsWith('rgba'))) {
    channels = [0, 1, 2];
  }
  // A missing option gives an empty list, and `2,30` gives two entries.
  const list = (text?: string) => text?.split(',') ?? [];
  const options = {
    ...pictureOptions(),
    sides: values.side?.split(','),
    distances: list(values.distance).map(Number),
    heights: list(values.height).map(Number),
    hours: list(values.hour).map(Number),
    poses: values.at,
  };
  const shown = await page.evaluate(([stand, settings]) => window.__stand?.(stand, settings), [
    name,
    options,
  ] as const);
  if (!shown) throw new Error('The page has no stands.');
  // This `started` is a time in milliseconds reported by the page, and hides the module's own
  // start time.
  const { triangles, draws, pipelines, started, timings } = shown;
  console.log(`${name}: ${Math.round(triangles)} triangles, ${draws} draws, ${pipelines} pipelines`);
  console.log(`started in ${(started / 1000).toFixed(1)} s${longestOf(timings)}`);
}

/** Plays as the player does: the loop runs, and the start overlay has been clicked away. */
async function photographPage(page: Page, address: string) {
  const waitForFrames = async (count: number) => {
    // Counts from the current frame: at frame 100, a count of 12 waits for frame 112.
    const from = await page.evaluate(() => window.__app?.engine.frame ?? 0);
    await page.waitForFunction(frame => (window.__app?.engine.frame ?? 0) >= frame, from + count, {
      timeout: 0,
    });
  };
  await startGame(page, address);
  console.log(`ready after ${since()}`);
  await page.keyboard.press('Enter');
  for (const view of views) {
    await page.evaluate(name => window.__view?.(name), view);
    await waitForFrames(frames);
    // An empty tag is filtered out so that the name does not begin with a dash.
    const path = `shots/${[values.tag, view, 'interface'].filter(Boolean).join('-')}.png`;
    await page.screenshot({ path: root + path });
    console.log(`${path} after ${since()}`);
  }
}
