/*
 * Runs one tube of twelve rings from the tail to the base of the bill and closes it with a point
 * at each end. `BirdBody` supplies the sections, and the neck's limits decide which part each ring
 * belongs to and how far it stays with the body.
 */
import { lerp, smoothstep } from '../../../math/numbers.ts';
import { signedPow } from '../../signedPow.ts';
import type { BirdBody } from '../BirdBody.ts';
import { BirdPart } from '../BirdPart.ts';
import type { BirdShape } from '../BirdShape.ts';
import type { BirdMeshBuilder } from './BirdMeshBuilder.ts';

/** Where the rings are, as shares of the way from the tail to the bill: closer together on the head. */
const RINGS = [0, 0.06, 0.16, 0.29, 0.43, 0.56, 0.66, 0.74, 0.81, 0.875, 0.94, 1];
const AROUND = 10;

/** Body, neck and head: one tube. */
export function addBirdBody(builder: BirdMeshBuilder, { neck }: BirdShape, body: BirdBody) {
  const { rear, front } = body;
  const rings = RINGS.map(u => {
    const [z, y, halfWidth, up, low] = body.sectionAt(lerp(rear, front, u));
    const part = z < neck[0] ? BirdPart.BODY : z < neck[1] ? BirdPart.NECK : BirdPart.HEAD;
    // Agrees with the parts: 1 on the body, 0.5 halfway along the neck, 0 on the head, so there is
    // no jump where one part meets the next.
    const weight = 1 - smoothstep(neck[0], neck[1], z);
    return Array.from({ length: AROUND }, (_, j) => {
      const angle = (2 * Math.PI * j) / AROUND;
      const side = signedPow(Math.sin(angle), 0.85);
      const rise = signedPow(Math.cos(angle), 0.85);
      return builder.add({
        at: [halfWidth * side, y + (rise > 0 ? up : low) * rise, z],
        part,
        weight,
        u,
        v: j / AROUND,
      });
    });
  });
  const [, rearY, rearWidth] = body.sectionAt(rear);
  const [, frontY, frontWidth] = body.sectionAt(front);
  // Half of the section's half width behind the last ring: a half width of 0.04 puts it 0.02
  // further back.
  const rump = builder.add({
    at: [0, rearY, rear - 0.5 * rearWidth],
    part: BirdPart.BODY,
    weight: 1,
    u: 0,
    v: 0.5,
  });
  const face = builder.add({ at: [0, frontY, front + 0.6 * frontWidth], part: BirdPart.HEAD, u: 1, v: 0.5 });
  for (let i = 1; i < rings.length; i++) builder.tube(rings[i - 1], rings[i]);
  // Flipped because this point lies behind its ring, while `face` lies ahead of its own.
  // Unflipped, the rump's triangles would face inward.
  builder.cap(rings[0], rump, true);
  builder.cap(rings[rings.length - 1], face);
}
