// Records what is heard in the running game: npx tsx tools/recordSounds.ts --help
import { mkdirSync, writeFileSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import process from 'node:process';
import { buffer } from 'node:stream/consumers';
import { parseArgs } from 'node:util';
import { LISTENING_PLACES } from '../src/app/listeningPlaces.ts';
import { launchBrowser, openPage } from './browserPage.ts';
import { root } from './buildInMemory.ts';
import { serveGame } from './serveGame.ts';

const HELP = `Records what is heard in the running game: npx tsx tools/recordSounds.ts PLACE… [--seconds 20]
Without a place it records all of them. Each comes as shots/PLACE.wav, with its level.

Places: ${Object.keys(LISTENING_PLACES).join(' ')}`;
/** Nobody sees it. */
const POOR_PICTURE = 'bench&scale=0.5&noVeg&noClouds&noCaustics&noHaze&noSim';
/**
 * Goes into the header as samples per second; nothing here resamples, so the sound must arrive at
 * this rate.
 */
const RATE = 48000;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    help: { type: 'boolean', short: 'h' },
    seconds: { type: 'string', default: '20' },
  },
});
const places = positionals.length ? positionals : Object.keys(LISTENING_PLACES);
const unknown = places.filter(name => !Object.hasOwn(LISTENING_PLACES, name));
const seconds = Number(values.seconds);
if (values.help) {
  console.log(HELP);
  process.exit();
}
// Text that is no number becomes NaN, which this form of the test also catches; `seconds <= 0`
// would let it pass.
if (unknown.length || !(seconds > 0)) {
  console.error(unknown.length ? `No such place: ${unknown.join(' ')}` : `No length: ${values.seconds}`);
  console.error(HELP);
  process.exit(1);
}

/** Keeps a place's two channels of 32-bit numbers, which came one after the other. */
async function keepSound(name: string, body: IncomingMessage) {
  const bytes = await buffer(body);
  // Two channels of four bytes each: 20 seconds at 48000 are 960000 frames, from 7680000 bytes.
  const count = bytes.length / 8;
  const wav = Buffer.alloc(44 + 4 * count);
  wav.write('RIFF');
  wav.writeUInt32LE(36 + 4 * count, 4);
  wav.write('WAVEfmt ', 8);
  // The second and last words each pack two 16-bit fields, low half first: format 1 (PCM) with 2
  // channels, and 4 bytes a frame with 16 bits a sample.
  [16, 0x20001, RATE, 4 * RATE, 0x100004].forEach((word, i) => {
    wav.writeUInt32LE(word, 16 + 4 * i);
  });
  wav.write('data', 36);
  wav.writeUInt32LE(4 * count, 40);
  let peak = 0;
  let power = 0;
  for (let i = 0; i < 2 * count; i++) {
    const sample = bytes.readFloatLE(4 * i);
    peak = Math.max(peak, Math.abs(sample));
    power += sample ** 2 / (2 * count);
    // Interleaves the channels: with a `count` of 100, sample 0 lands at byte 44, sample 100
    // beside it at 46, and sample 1 at 48.
    const at = 44 + 4 * (i % count) + (i < count ? 0 : 2);
    // Clamped because `writeInt16LE` throws beyond its range. The peak was taken before that, so
    // it can come out above 0 dB.
    wav.writeInt16LE(Math.round(32767 * Math.max(-1, Math.min(1, sample))), at);
  }
  mkdirSync(`${root}shots`, { recursive: true });
  writeFileSync(`${root}shots/${name}.wav`, wav);
  // Power takes a factor of 10 and amplitude 20, so a peak of 0.5 reads as -6.0 dB; pure silence
  // gives -Infinity.
  const level = (10 * Math.log10(power)).toFixed(1);
  console.log(`shots/${name}.wav: ${level} dB, peak ${(20 * Math.log10(peak)).toFixed(1)} dB`);
}

const [{ server, url }, browser] = await Promise.all([serveGame(keepSound), launchBrowser()]);
try {
  const page = await openPage(browser, { width: 160, height: 90 }, (text, isError) => {
    console.error(`${isError ? 'error' : 'warning'}: ${text}`);
    if (isError) process.exitCode = 1;
  });
  await page.goto(`${url}?${POOR_PICTURE}`);
  // A timeout of 0 sets no limit, so a slow start of the game does not end the run.
  await page.waitForFunction(() => window.__recorder, null, { timeout: 0 });
  // The function runs inside the page and cannot see this script's variables, so they are handed
  // over as arguments.
  await page.evaluate(([names, seconds, to]) => window.__recorder?.record(names, seconds, to), [
    places,
    seconds,
    url,
  ] as const);
} finally {
  // Both are closed after a failure too, as a server still listening would keep the process alive.
  await browser.close();
  server.close();
}
