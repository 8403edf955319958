/*
 * Checks which kinds the culler lists for a single rock as the camera moves along z. `cullRock`
 * puts a plain array in place of the instance batches and returns a function that culls from a
 * given z; the culler lives on between its calls, which the last test relies on.
 */
import { Quaternion } from 'three';
import { expect, it } from 'vitest';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import type { ReefVariant } from '../organisms/buildReefVariants.ts';
import type { ReefItem } from '../placement/ReefItem.ts';
import { ReefCuller } from './ReefCuller.ts';

/** Kinds 10, 11 and 12 are the levels, 13 casts the shadow. */
const model = { kind0: 10, lods: 3, proxy: 13 } as ReefVariant;

/** A rock of one metre at the origin, which changes its level at 3 and 10 m; what is drawn of it is noted. */
function cullRock() {
  // The table lifts an item's middle by 0.4 of its radius, which brings it to 0 here: the camera's
  // z is then the exact distance.
  const rock = { name: 'rock', model, x: 0, y: -0.4, z: 0, radius: 1, q: new Quaternion() } as ReefItem;
  const drawn: unknown[] = [];
  const list = {
    begin: () => drawn.splice(0),
    add: (kind: number) => drawn.push(kind),
    addFade: (kind: number, _item: number, fade: number, outgoing: boolean) =>
      drawn.push([kind, Number(fade.toFixed(2)), outgoing]),
    commit: () => {},
  };
  const culler = new ReefCuller({ hard: [rock], soft: [] }, { hard: list, soft: { ...list, begin() {} } });
  const camera = new ReversedDepthCamera(60, 1, 0.1, 500);
  return (z: number) => {
    camera.position.z = z;
    culler.cull(camera);
    // A copy, since the next cull empties the array.
    return [...drawn];
  };
}

// The shadow reaches 22 m plus the radius, so 13 is there at 20 m and gone at 30 m. Levels change
// over the last 12 % before their end: from 8.8 to 10 m, with 9.4 half way. The end of the range
// at 45 m fades from 40.5 m, with 42.75 half way.
it.each([
  ['fine and with its shadow', 2, [13, 10]],
  ['half way to the next level', 9.4, [13, [11, 0.5, true], [12, 0.5, false]]],
  ['coarse', 20, [13, 12]],
  ['without its shadow', 30, [12]],
  ['dissolving at the end of the view', 42.75, [[12, 0.5, false]]],
  ['not at all', 46, []],
  ['as a shadow alone, behind the camera', -20, [13]],
])('draws a rock %s', (_how, distance, expected) => {
  expect(cullRock()(distance)).toEqual(expected);
});

it('keeps its lists while the camera hardly moves', () => {
  const cull = cullRock();
  const near = cull(9.4);
  expect(cull(9.44)).toEqual(near);
  // The step of 0.05 m counts from the last cull at 9.4, not from the call at 9.44; the fade is
  // now about 0.57.
  expect(cull(9.46)).not.toEqual(near);
});
