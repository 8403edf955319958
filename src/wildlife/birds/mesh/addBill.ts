/*
 * Builds the bill as five rings of eight vertices and a tip, joined by tubes and closed at the
 * front only. `sectionAt` gives the centre and the half measures of the section at each share of
 * the length.
 */
import { smoothstep } from '../../../math/numbers.ts';
import { signedPow } from '../../signedPow.ts';
import { BirdPart } from '../BirdPart.ts';
import type { BirdShape } from '../BirdShape.ts';
import type { BirdMeshBuilder } from './BirdMeshBuilder.ts';

/** Shares of its length. */
const RINGS = [0, 0.22, 0.48, 0.72, 0.9];
const AROUND = 8;

/** Open at its base, inside of the head. */
export function addBill(builder: BirdMeshBuilder, { bill }: BirdShape) {
  const rings = RINGS.map(u => {
    const { y, z, halfWidth, up, low } = sectionAt(bill, u);
    return Array.from({ length: AROUND }, (_, j) => {
      // Vertex 0 is at the top and vertex 2 toward +x, the left. Heights over and under the centre
      // differ, so the sign of `rise` picks which one applies.
      const angle = (2 * Math.PI * j) / AROUND;
      const side = signedPow(Math.sin(angle), 0.8);
      const rise = signedPow(Math.cos(angle), 0.8);
      return builder.add({
        at: [halfWidth * side, y + (rise > 0 ? up : low) * rise, z],
        part: BirdPart.BILL,
        u,
        v: j / AROUND,
      });
    });
  });
  const { y, z, low } = sectionAt(bill, 1);
  const tip = builder.add({ at: [0, y - 0.2 * low, z + 0.002], part: BirdPart.BILL, u: 1, v: 0.5 });
  for (let i = 1; i < rings.length; i++) builder.tube(rings[i - 1], rings[i]);
  builder.cap(rings[rings.length - 1], tip);
}

function sectionAt(bill: BirdShape['bill'], u: number) {
  // A narrow bump around 0.78 of the length: the ring at 0.72 gets about 0.57 of it, the one at
  // 0.9 about 0.11.
  const angle = bill.gonys * Math.exp(-(((u - 0.78) / 0.08) ** 2));
  // Vanishes at both ends; the `min` stops the sine from turning negative near the tip. The ring
  // at 0.48 gets about 0.66 of `pouch`.
  const pouch = bill.pouch * Math.sin(Math.PI * Math.min(1, 1.05 * u ** 0.7)) * (1 - 0.6 * u);
  return {
    y: bill.y + u * bill.len * Math.sin(bill.pitch) - 1.3 * bill.hook * smoothstep(0.72, 1, u),
    z: bill.z + u * bill.len * Math.cos(bill.pitch),
    halfWidth: bill.w * (1 - 0.72 * u ** 1.3),
    up: bill.up * (1 - 0.65 * u ** 1.2),
    low: bill.low * (1 - 0.7 * u ** 1.1) + angle + pouch,
  };
}
