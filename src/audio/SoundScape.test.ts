/*
 * Drives a whole `SoundScape` against a fake audio context and served recordings, then looks at
 * which sources were started, how loud they are and when they stop. Most tests go through `begin`,
 * which resumes the sound and waits for the preloaded recordings, since a sound asked for earlier
 * is dropped. Levels are worked back from the gain and the known loudness of the slice, so they
 * are checked as heard and not as set.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { dbToGain, MONO_TRIM } from './loudness.ts';
import { mixLevels } from './mixLevels.ts';
import { SoundScape } from './SoundScape.ts';
import { preloadSounds, type SoundName, soundBank } from './soundBank.ts';
import { FakeAudioContext, type FakeSource, serveRecordings } from './testAudio.ts';

beforeEach(() => vi.stubGlobal('AudioContext', FakeAudioContext));
// The fake context and the spies are global, so they must be undone or they would leak into the
// next test.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** A soundscape after the player's click, with its first recordings there. */
async function begin() {
  // Must come before `resume`, which asks for the preloaded recordings as soon as the context
  // exists.
  const fetched = serveRecordings();
  const sounds = new SoundScape();
  expect(await sounds.resume()).toBe(true);
  await vi.waitFor(() => expect(fetched).toHaveLength(preloadSounds.length));
  await settle();
  const { latest: context } = FakeAudioContext;
  return { sounds, context, fetched };
}

/** Lets what was fetched be decoded. */
const settle = () => new Promise(done => setTimeout(done, 5));

/** The loudness (dB) at which a single sound plays. */
function levelOf({ buffer, target, offset }: FakeSource): number {
  const sound = buffer && soundBank[buffer.name];
  if (!sound || 'loop' in sound) throw new Error('not a single sound');
  // A source knows only the offset at which it starts, and that tells which slice was chosen.
  const slice = sound.slices.findIndex(([start]) => start === offset);
  // The gain in dB plus the slice's own loudness: a gain of 0.1 on a slice of -15 gives -35.
  return 20 * Math.log10(target?.gain.value ?? 0) + sound.lufs[slice];
}

test('there is silence before the first click, and one context after many', async () => {
  const fetched = serveRecordings();
  const sounds = new SoundScape();
  const opened = FakeAudioContext.opened;
  sounds.footstep('sand');
  sounds.update(1);
  expect(fetched).toEqual([]);
  expect(FakeAudioContext.opened).toBe(opened);

  // The first call stores its context before it awaits anything, so the second finds it and opens
  // no other.
  await Promise.all([sounds.resume(), sounds.resume()]);
  expect(FakeAudioContext.opened).toBe(opened + 1);
  // The recording is still on its way: the step is dropped, and doesn't come late.
  sounds.footstep('sand');
  await settle();
  expect(FakeAudioContext.latest.sources).toEqual([]);
  sounds.footstep('sand');
  expect(FakeAudioContext.latest.sources.map(({ name }) => name)).toEqual(['step_sand']);

  sounds.dispose();
  // `dispose` marks the soundscape as failed, so a later click can't start it again.
  expect(await sounds.resume()).toBe(false);
});

test('a paused game is silent until it goes on, however soon that is', async () => {
  const { sounds, context } = await begin();
  sounds.pause();
  await settle();
  expect(sounds.enabled).toBe(false);
  sounds.footstep('sand');
  expect(context.sources).toEqual([]);
  expect(await sounds.resume()).toBe(true);

  // Here `resume` follows before the context need have reported that it is suspended. Without the
  // `_isPaused` flag it might see a running context and do nothing, and the pause would win.
  sounds.pause();
  await sounds.resume();
  await settle();
  expect(sounds.enabled).toBe(true);
});

test('a machine without sound plays on in silence', async () => {
  vi.stubGlobal('AudioContext', undefined);
  const warn = vi.spyOn(console, 'warn');
  const sounds = new SoundScape();
  expect(await sounds.resume()).toBe(false);
  sounds.coin();
  sounds.update(0.1);
  expect(warn).not.toHaveBeenCalled();
});

test('a missing recording is told once, and all others play', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const fetched = serveRecordings(['coins']);
  const sounds = new SoundScape();
  await sounds.resume();
  for (let i = 0; i < 5; i++) {
    sounds.coin();
    // Full strength picks the `splash` recording, which is served, so each round has one sound
    // that fails and one that should play.
    sounds.splash(1);
    await settle();
  }
  expect(warn).toHaveBeenCalledOnce();
  expect(String(warn.mock.calls[0][1])).toContain('audio coins: HTTP 404');
  // Five requests for the coin lead to one fetch: a recording that failed isn't fetched again.
  expect(fetched.filter(name => name === 'coins')).toHaveLength(1);
  expect(FakeAudioContext.latest.sources.length).toBeGreaterThan(2);
});

// The cases sit on both sides of the thresholds. A splash of 0.59 is soft, at -38 + 6 * 0.59 =
// -34.46; at 0.6 it is the loud one, at -30 - 8 * 0.4 = -33.2. An unknown strength counts as 0.5,
// which gives -35. Spray joins the hull only above 0.45.
test.each<[string, (sounds: SoundScape) => void, [SoundName, number][]]>([
  ['the first sale', s => s.coin(), [['coins', -30]]],
  ['a soft splash', s => s.splash(0.59), [['swim', -34.46]]],
  ['a splash', s => s.splash(0.6), [['splash', -33.2]]],
  ['a splash of unknown strength', s => s.splash(Number.NaN), [['swim', -35]]],
  ['a wave at the hull', s => s.hullSlap(0.45), [['hull_slap', -29.5]]],
  [
    'a hard wave at the hull',
    s => s.hullSlap(0.46),
    [
      ['hull_slap', -29.4],
      ['splash', -33.24],
    ],
  ],
])('%s is as loud as it should be', async (_, act, expected) => {
  const { sounds, context } = await begin();
  // Taking the helm requests the boat's recordings, `hull_slap` among them, which the hull cases
  // need.
  sounds.engineStart();
  await settle();
  act(sounds);
  expect(context.sources.map(({ name }) => name)).toEqual(expected.map(([name]) => name));
  context.sources.forEach((source, i) => {
    expect(levelOf(source)).toBeCloseTo(expected[i][1], 5);
  });
});

test('a recording of one channel is trimmed, as both speakers play it', async () => {
  // A draw of 0.5 is the middle of the jitter, so the expected level needs no term for it; the 3
  // is what sand adds.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const { sounds, context } = await begin();
  sounds.footstep('sand');
  expect(levelOf(context.sources[0])).toBeCloseTo(mixLevels.step + 3 + 20 * Math.log10(MONO_TRIM), 5);
  expect(dbToGain(-34.46 + 20)).toBeCloseTo(0.1892, 4);
});

test('no slice comes twice running, and the oldest of too many steps makes room', async () => {
  const { sounds, context } = await begin();
  // Sixty steps at the same moment leave three sounding: the first 57 are faded to 0 and stopped
  // at 0.3.
  for (let i = 0; i < 60; i++) sounds.footstep('grass');
  const { sources } = context;
  for (let i = 1; i < 60; i++) expect(sources[i].offset).not.toBe(sources[i - 1].offset);
  expect(
    sources.slice(0, 57).every(({ stopsAt, target }) => stopsAt === 0.3 && target?.gain.value === 0),
  ).toBe(true);
  expect(sources.slice(57).every(({ stopsAt }) => stopsAt === undefined)).toBe(true);

  // Those that have ended leave room for others.
  for (const source of sources) source.dispatchEvent(new Event('ended'));
  for (let i = 0; i < 3; i++) sounds.footstep('grass');
  // Had the ended steps still counted, the three new ones would have pushed out the last three of
  // the sixty.
  expect(sources.slice(57).every(({ stopsAt }) => stopsAt === undefined)).toBe(true);
});

test('near splashes are not cut off by far ones', async () => {
  const { sounds, context } = await begin();
  sounds.rodReady();
  await settle();
  // The first three fill the room. The one at 90 is farther than all of them and gets no source;
  // the one at 6 then takes the place of the one at 60, so five calls make four sources.
  for (const x of [30, 5, 60, 90, 6]) sounds.fishSplash({ x, y: 0, z: 0 });
  const [near, nearer, far, last] = context.sources;
  expect(context.sources).toHaveLength(4);
  expect([near, nearer, far, last].map(({ stopsAt }) => stopsAt)).toEqual([
    undefined,
    undefined,
    0.3,
    undefined,
  ]);
});

// At 1/120 s, four frames make up one mixing interval, so 30 mixes; if rounding leaves the sum
// just short, a fifth is needed, which gives 24. Frames of 1/20 s are longer than the interval, so
// each is mixed.
test.each([
  [1 / 120, 24, 30],
  [1 / 20, 20, 20],
])('frames of %f s are mixed thirty times a second at most', async (dt, least, most) => {
  const { sounds, context } = await begin();
  // The listener is placed once in a mix, so these calls count the mixes.
  const mix = vi.spyOn(context.listener, 'setPosition');
  // Half a frame of slack keeps rounding in `time` from adding a frame at the end.
  for (let time = 0; time < 1 - dt / 2; time += dt) sounds.update(dt);
  expect(mix.mock.calls.length).toBeGreaterThanOrEqual(least);
  expect(mix.mock.calls.length).toBeLessThanOrEqual(most);
});

test('under water the world turns dull, and the mute silences all of it', async () => {
  const { sounds, context } = await begin();
  // The graph creates the later filter of the pair first, hence the order.
  const [second, first] = context.filters;
  // A step of 0.1 s is longer than the mixing interval, so a single update is enough to mix.
  sounds.update(0.1, { underwater: 1, depthBelowSurface: 12 });
  expect(first.frequency.value).toBeCloseTo(260, 3);
  expect(second.frequency.value).toBeCloseTo(364, 3);
  expect(second.target?.gain.value).toBeCloseTo(0.1176, 4);
  sounds.update(0.1, {});
  expect(first.frequency.value).toBeCloseTo(20000, 3);

  // The second filter leads to `aboveOut`, and that to the master. The default volume of 0.8 is
  // squared, which gives 0.64.
  const master = second.target?.target;
  expect(master?.gain.value).toBeCloseTo(0.64, 5);
  sounds.setMuted(true);
  expect(master?.gain.value).toBe(0);
});
