/*
 * Records what `steer` and `moveTo` send to mock parameters, on a clock that stands at 0.
 */
import { expect, test, vi } from 'vitest';
import { moveTo, steer } from './steer.ts';

const context = { currentTime: 0 } as BaseAudioContext;
const createParam = () => ({ setTargetAtTime: vi.fn() });

test('a parameter is sent only what can be heard', () => {
  const gain = createParam();
  // 0.501 lies within 0.4 % of 0.5 and is dropped, as are NaN and the second 0.
  for (const value of [0.5, 0.501, Number.NaN, 0.51, 0, 0])
    steer(context, gain as unknown as AudioParam, value, 1);
  expect(gain.setTargetAtTime.mock.calls.map(([value]) => value)).toEqual([0.5, 0.51, 0]);
});

test('far out in the bay a source still moves by centimetres', () => {
  const panner = { positionX: createParam(), positionY: createParam(), positionZ: createParam() };
  // A share of 0.4 % would be 1.2 m here and swallow every step; the fixed 0.01 drops only 0.005.
  for (const step of [0, 0.005, 0.1, 0.2]) {
    moveTo(context, panner as unknown as PannerNode, -150, 1, 300 + step);
  }
  expect(panner.positionZ.setTargetAtTime.mock.calls.map(([z]) => z)).toEqual([300, 300.1, 300.2]);
  expect(panner.positionX.setTargetAtTime).toHaveBeenCalledOnce();
});
