/*
 * Checks the resting height of a fish, the bending of anchor points and the error for a piece of
 * fish that has no model.
 */
import { Matrix4 } from 'three';
import { expect, it } from 'vitest';
import { FishProps } from './FishProps.ts';
import { bendAnchor, restHeight } from './fishAnchors.ts';

it('rests fish on their flanks', () => {
  expect(restHeight('redSnapper', 0.4)).toBeCloseTo(0.02244, 6);
});

it('bends points about the middle of the fish, onto a circle', () => {
  const [x, y, z] = bendAnchor([0, 0, 0.5], 1, 0);
  expect([x, y, z]).toEqual([
    expect.closeTo(1 - Math.cos(0.5), 3),
    expect.closeTo(0, 3),
    expect.closeTo(Math.sin(0.5), 3),
  ]);
  // At z = 0 both arcs have an angle of 0, so the point stays exactly in place and needs no
  // tolerance.
  expect(bendAnchor([0.1, 0.2, 0], 0.5, -0.3)).toEqual([0.1, 0.2, 0]);
});

it('asks for a model where a fish needs one', () => {
  const fish = new FishProps();
  fish.add('head', undefined, new Matrix4(), 'side', 1);
  expect(() => fish.build()).toThrow('head needs the model of a fish');
});
