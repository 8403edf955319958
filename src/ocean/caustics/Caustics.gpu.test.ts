/*
 * Draws the caustics of a still sea, then checks both maps texel by texel and the light that the
 * sampling function makes of them at two depths, with and without foam.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { createStillSea } from '../testSea.ts';
import { Caustics } from './Caustics.ts';

beforeAll(() => GPU.init());

test('an even sea lights the floor evenly, and foam shades it', async () => {
  const caustics = new Caustics(createStillSea().fft);
  caustics.update();
  // Sends off the passes that `update` has recorded, before their textures are read.
  GPU.submit();
  for (const { texture } of [caustics.fine, caustics.broad]) {
    const light = await readTexels(texture);
    const last = texture.width - 1;
    // Runs along a diagonal from corner to corner, so that missing rays at the tile's edges would
    // show. Red and green hold one depth each.
    for (const at of [0, 100, last]) {
      expect(light(at, last - at).slice(0, 2)).toEqual([expect.closeTo(8 / 9, 3), expect.closeTo(8 / 9, 3)]);
    }
  }

  const look = (depth: number, foam: number) =>
    `causticsSampleBaked(vec3f(3.0, 0.0, 5.0), ${depth}, vec2f(0.0), ${foam}, vec2f(0.01), vec2f(0.0), -1.0)`;
  const looks = [look(2, 0), look(0.03, 0), look(2, 1), look(0.03, 1)];
  const statements = looks.map(
    (call, i) => `{
    let light = ${call};
    result[${3 * i}] = light.r; result[${3 * i + 1}] = light.g; result[${3 * i + 2}] = light.b;
  }`,
  );
  const light = await computeFloats(statements.join('\n'), 12, { modules: [caustics.module] });
  // In the order of `looks`: the map's light at 2 m, full light just below the surface, and 0.4
  // under full foam at either depth.
  const expected = [0.8867, 1, 0.4, 0.4].flatMap(value => [value, value, value]);
  expect([...light]).toEqual(expected.map(value => expect.closeTo(value, 3)));
});
