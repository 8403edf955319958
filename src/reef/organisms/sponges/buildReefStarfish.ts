/*
 * Joins an upper and a lower fan of triangles along a shared rim of ten vertices, which alternate
 * between arm tips and the notches between them.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';

const UP = new Vector3(0, 1, 0);
const DOWN = new Vector3(0, -1, 0);

/** A flat star of five arms, the same at every distance. */
export function buildReefStarfish(rng: Random): BufferGeometry {
  const builder = new ReefMeshBuilder();
  const rnd = rng();
  const top = builder.vertex(new Vector3(0, 0.03, 0), UP, 0, 1, 0, rnd);
  for (let k = 0; k < 10; k++) {
    const angle = (2 * Math.PI * k) / 10 + 0.08 * rng();
    const isArm = k % 2 === 0;
    const radius = isArm ? 0.12 * randRange(rng, 0.9, 1.05) : 0.045;
    const rim = new Vector3(Math.cos(angle) * radius, isArm ? 0.008 : 0.022, Math.sin(angle) * radius);
    builder.vertex(rim, UP, 1, 1, 0, rnd);
  }
  const bottom = builder.vertex(new Vector3(0, 0.002, 0), DOWN, 0, 1, 0, rnd);
  for (let k = 0; k < 10; k++) {
    // Relies on the rim vertices having been added straight after `top`; the modulo joins the
    // tenth to the first.
    const rim = top + 1 + k;
    const next = top + 1 + ((k + 1) % 10);
    // The two fans wind in opposite directions, so that one faces up and the other down.
    builder.tri(top, next, rim);
    builder.tri(bottom, rim, next);
  }
  builder.recomputeNormals();
  return builder.build();
}
