/*
 * Checks the meter against sines of known loudness, then uses that meter to judge what toLoudness
 * returns.
 */
import { expect, test } from 'vitest';
import { peak, RATE } from '../kit/samples.ts';
import { loudness } from './loudness.ts';
import { toLoudness } from './toLoudness.ts';

function sine(frequency: number, level: number): Float32Array {
  return Float32Array.from(
    { length: RATE },
    (_, i) => level * Math.sin((2 * Math.PI * frequency * i) / RATE),
  );
}

// After the standard's own test signals: full scale at 997 Hz in one channel reads −3.01 LUFS.
test.each([
  ['one channel', [sine(997, 1)], -3.01],
  ['two channels', [sine(997, 1), sine(997, 1)], 0],
  ['20 dB fainter', [sine(997, 0.1)], -23.01],
  ['deep tones count less', [sine(50, 1)], -7.7],
  ['high tones count more', [sine(8000, 1)], 0.3],
])('%s', (_case, channels, lufs) => {
  expect(Math.abs(loudness(channels) - lufs)).toBeLessThan(0.1);
});

test('brings a spiky sound to its loudness without letting its spikes through', () => {
  // Five spikes of 1 stand on a sine of 0.05. Reaching -18 LUFS takes a gain of over 3, which
  // leaves the sine well under 0.5 but lifts the spikes far above it, so the limiter must act.
  const spiky = sine(400, 0.05).map((value, i) => (i % 9600 === 5000 ? 1 : value));
  const [out] = toLoudness([spiky], -18, 0.5);
  expect(loudness([out])).toBeCloseTo(-18, 1);
  expect(peak(out)).toBeLessThanOrEqual(0.5);
});
