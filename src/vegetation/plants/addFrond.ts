import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { pathTangents } from '../../render/shapes/tubeFrames.ts';
import { addSheet } from './addSheet.ts';
import type { PlantMeshBuilder } from './PlantMeshBuilder.ts';

/** Fewest straight pieces that a spine is bent from. */
const SPINE_STEPS = 8;
const UP = new Vector3(0, 1, 0);

export interface Frond {
  origin: Vector3;
  azimuth: number;
  elevation: number;
  /** How much the spine sinks from its start to its tip, and how late. */
  bend: number;
  bendPow?: number;
  twist?: number;
  length: number;
  segs: number;
  /** Cells across each row of leaflets. */
  cross: number;
  /** Length, angle to the spine and droop of the leaflets at a fraction of the spine. */
  leafLen: (s: number) => number;
  leafAngle: (s: number) => number;
  droop: (s: number) => number;
  /** How much the leaflets hang at their tips. */
  curl: number;
  part: number;
  age: number;
  seed: number;
  phase: number;
  flutter?: number;
  minWidth: number;
  roll?: number;
  /** Share of the organ's length that lies before the frond. */
  sBase?: number;
}

/** A bent spine with a strip of leaflets on either side. */
export function addFrond(builder: PlantMeshBuilder, frond: Frond) {
  const { segs, cross, minWidth, part, age, seed, phase, curl } = frond;
  const { flutter = 1, roll = 0, sBase = 0 } = frond;
  const spine = frondSpine(frond);
  const tangents = pathTangents(spine);
  const sides = tangents.map(tangent => {
    const side = new Vector3().crossVectors(tangent, UP);
    // A spine that stands upright has no side of its own.
    if (side.lengthSq() < 0.04) side.set(-Math.sin(frond.azimuth), 0, Math.cos(frond.azimuth));
    return side.normalize();
  });
  const upper = tangents.map((tangent, j) => new Vector3().crossVectors(sides[j], tangent).normalize());
  const widths = spine.map((_, j) => Math.max(frond.leafLen(j / segs), minWidth));
  for (const hand of [-1, 1]) {
    const rows = spine.map((point, j) => {
      const s = j / segs;
      const angle = frond.leafAngle(s);
      const droop = frond.droop(s) + hand * roll * s * s;
      const leaflet = new Vector3()
        .addScaledVector(tangents[j], Math.cos(angle))
        .addScaledVector(sides[j], Math.sin(angle) * hand * Math.cos(droop))
        .addScaledVector(upper[j], -Math.sin(angle) * Math.sin(droop))
        .normalize();
      return Array.from({ length: cross + 1 }, (_, c) => {
        const t = c / cross;
        return point
          .clone()
          .addScaledVector(leaflet, widths[j] * t)
          .addScaledVector(upper[j], -widths[j] * curl * t * t);
      });
    });
    addSheet(builder, {
      rows,
      upper,
      mirrored: hand < 0,
      data: (j, c) => {
        const s = j / segs;
        const t = c / cross;
        return {
          u: s,
          v: t,
          aVeg: [1, sBase + (1 - sBase) * s, t * smoothstep(0.05, 0.3, s) * flutter, phase],
          aMat: [part, age, widths[j], seed],
        };
      },
    });
  }
}

function frondSpine({ origin, azimuth, elevation, bend, bendPow = 1.4, twist = 0, length, segs }: Frond) {
  // However few points are kept, all of a frond's versions bend alike.
  const parts = Math.ceil(SPINE_STEPS / segs);
  const steps = parts * segs;
  const points = [origin];
  for (let j = 0; j < steps; j++) {
    const middle = (j + 0.5) / steps;
    const pitch = elevation - bend * middle ** bendPow;
    const heading = azimuth + twist * middle;
    const step = new Vector3(
      Math.cos(pitch) * Math.cos(heading),
      Math.sin(pitch),
      Math.cos(pitch) * Math.sin(heading),
    );
    points.push(points[j].clone().addScaledVector(step, length / steps));
  }
  return points.filter((_, j) => j % parts === 0);
}
