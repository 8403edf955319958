import type { SpriteSound } from '../../../src/audio/soundBank.ts';
import { peak, RATE } from '../kit/samples.ts';
import type { Bounds, Channels, SpriteRecipe } from '../recipe.ts';
import { loudness } from './loudness.ts';
import { decodeOpus, encodeOpus } from './opus.ts';
import { gainOf, toLoudness } from './toLoudness.ts';

/** Silence before each slice, in seconds. */
const GAP = 0.08;
/** A slice begins so much before its sound, as the encoder smears a sharp beginning forwards. */
const LEAD = 0.006;
const FADE_IN = 0.001;
const FADE_OUT = 0.04;
const ROUNDS = 12;
/** How far a slice may miss its loudness, in dB: within bounds, and where the first decimal counts. */
const SLACK = { bounds: 0.2, exact: 0.04 };

/** Sets slices in a row, each at its loudness, and encodes them so that no peak clips. */
export function masterSprite(
  raw: readonly Channels[],
  lufs: SpriteRecipe['lufs'],
): { file: Buffer; row: Omit<SpriteSound, 'file'> } {
  const slices = raw.map(soften);
  const wanted = slices.map((slice, i) => ('least' in lufs ? natural(slice, lufs) : lufs[i]));
  const slack = 'least' in lufs ? SLACK.bounds : SLACK.exact;
  const orders = wanted.map(target => ({ target, ceiling: gainOf(-1) }));
  for (let round = 0; round < ROUNDS; round++) {
    const levelled = slices.map((slice, i) => toLoudness(slice, orders[i].target, orders[i].ceiling));
    const { channels, places } = setInRow(levelled);
    const file = encodeOpus(channels, false);
    const decoded = decodeOpus(file, channels.length);
    let settled = true;
    const measured = places.map(([start, end], i) => {
      const heard = decoded.map(channel => channel.subarray(start, end));
      const level = loudness(heard);
      const most = Math.max(...heard.map(peak));
      const miss = wanted[i] - level;
      if (Math.abs(miss) > slack || most >= 1) settled = false;
      orders[i].target += 0.6 * miss;
      if (most >= 1) orders[i].ceiling *= 0.97 / most;
      return level;
    });
    if (!settled) continue;
    return {
      file,
      row: {
        slices: places.map(([start, end]) => [round4(start / RATE), round4((end - start) / RATE)] as const),
        lufs: measured.map(level => Number(level.toFixed(1))),
      },
    };
  }
  throw new Error('masterSprite: loudness and peaks do not settle');
}

const round4 = (time: number) => Number(time.toFixed(4));

/** What a slice has when its peak is at −1 dB, if that is within bounds. */
function natural(slice: Channels, { least, most }: Bounds): number {
  const level = loudness(slice) - 1 - 20 * Math.log10(Math.max(...slice.map(peak)));
  return Math.min(most - SLACK.bounds, Math.max(least + SLACK.bounds, level));
}

/** Begins and ends without a click, after the lead. */
function soften(slice: Channels): Channels {
  const length = slice[0].length;
  const lead = LEAD * RATE;
  const fadeIn = FADE_IN * RATE;
  const fadeOut = Math.min(FADE_OUT * RATE, length / 8);
  return slice.map(channel =>
    channel.map((_, i) => {
      const fade = Math.max(0, Math.min(1, (i - lead) / fadeIn, (length - 1 - i) / fadeOut));
      return fade * (channel[i - lead] ?? 0);
    }),
  );
}

function setInRow(slices: readonly Channels[]) {
  const gap = GAP * RATE;
  const places: [start: number, end: number][] = [];
  let at = 0;
  for (const [first] of slices) {
    places.push([at + gap, at + gap + first.length]);
    at += gap + first.length;
  }
  const channels = slices[0].map(() => new Float32Array(at + gap));
  slices.forEach((slice, i) => {
    slice.forEach((channel, c) => {
      channels[c].set(channel, places[i][0]);
    });
  });
  return { channels, places };
}
