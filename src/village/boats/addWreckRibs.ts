/*
 * Lays a broken hull into the kit: a bent keel, ribs to both sides of it, then three planks on the
 * +x side. The boat's frame is pushed first and popped last, so every shape is given in boat
 * coordinates with z along the keel. Gaps, breaks and tints come from the caller's stream, so one
 * draw more or less shifts all that follows.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';
import type { HullSize } from './hull.ts';

/** What the sea left of a boat: its keel, most of its ribs, many broken off, and a few planks. */
export function addWreckRibs(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  yaw: number,
  stream: RandomStream,
  {
    length = 7.5,
    beam = 2.6,
    depth = 1.3,
    rx = 0,
    rz = 0,
  }: Partial<HullSize> & { rx?: number; rz?: number } = {},
) {
  const driftwood = () => {
    const seed = stream.next();
    return { tint: [0.78, 0.74, 0.7], data: woodData(seed, stream.range(0.9, 1)) } as const;
  };
  kit.pushAt(x, y, z, yaw, rx, rz);

  const keel = Array.from({ length: 11 }, (_, i) => {
    const f = i / 10;
    // The last 15 % of the keel bends up into a stem: at f = 1 it adds 3.5 * 0.15 = 0.525 to the
    // 0.12 that both ends have.
    const stem = f > 0.85 ? 3.5 * (f - 0.85) : 0;
    return new Vector3(0, 0.12 * (2 * f - 1) ** 4 + stem, (f - 0.5) * length);
  });
  kit.tube('wood', keel, 0.1, { ...driftwood(), radial: 5 });

  for (let i = 1; i <= 10; i++) {
    const f = i / 11;
    const reach = (beam / 2) * Math.sin(Math.PI * (0.08 + 0.84 * f)) ** 0.7;
    for (const side of [-1, 1]) {
      // A missing rib skips its other draws too, so changing this chance reshuffles all later
      // timbers.
      if (stream.chance(0.18)) continue;
      const whole = stream.chance(0.35) ? stream.range(0.35, 0.8) : 1;
      const rib = Array.from({ length: 7 }, (_, j) => {
        // A whole rib sweeps a quarter turn and ends at full reach; one broken at 0.5 stops at
        // 45°, at 0.71 of the reach.
        const sweep = (j / 6) * whole * (Math.PI / 2);
        return new Vector3(
          side * reach * Math.sin(sweep),
          1.05 * depth * (1 - Math.cos(sweep)) + 0.05,
          (f - 0.5) * length + stream.range(-0.02, 0.02),
        );
      });
      kit.tube('wood', rib, 0.055, { ...driftwood(), radial: 4 });
    }
  }

  for (let i = 0; i < 3; i++) {
    const angle = (0.25 + 0.14 * i) * (Math.PI / 2);
    const at = (f: number): Point => [
      0.95 * (beam / 2) * Math.sin(angle) + 0.05,
      depth * (1 - Math.cos(angle)) + 0.05,
      (f - 0.5) * length,
    ];
    const start = at(stream.range(0.2, 0.3));
    const end = at(stream.range(0.55, 0.75));
    kit.beam('wood', start, end, 0.035, 0.2, { ...driftwood(), roll: -angle });
  }
  kit.pop();
}
