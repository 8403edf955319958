/*
 * Builds one fin per side from rays that fan out of a single station of the body. `pelvicRay` or
 * `pectoralRay` describes a ray for the +x side, the loop mirrors it by `side`, and the membrane's
 * vertices are then moved out of the skin, since straight rays may run through a curved flank.
 */
import { clamp, lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import { addFinMembrane, pickRays } from './addFinMembrane.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import { type FishBuildOptions, fishDetail } from './fishDetail.ts';
import { type FishSection, fishSection, sectionHalfWidth } from './fishSection.ts';

type PairedPart = typeof FishPart.PECTORAL | typeof FishPart.PELVIC;

/** A ray of the fin on the +x side. */
interface PairedRay {
  x: number;
  y: number;
  length: number;
  /** Above the horizontal, and off the body (radians). */
  rise: number;
  spread: number;
}

/** Fins stay this far off the skin. */
const CLEARANCE = 0.004;

/** Adds the pectoral or the pelvic fins, one on each side. */
export function addPairedFins(
  builder: FishMeshBuilder,
  shape: FishShape,
  part: PairedPart,
  { lod, pose }: Required<Pick<FishBuildOptions, 'lod' | 'pose'>>,
) {
  const { notches, paired } = fishDetail[lod];
  const isPelvic = part === FishPart.PELVIC;
  const { u, rays } = isPelvic ? shape.pelvic : shape.pectoral;
  const section = fishSection(shape, u);
  const rayAt = isPelvic ? pelvicRay : pectoralRay;
  const z = 0.5 - u * shape.body;
  for (const side of [1, -1]) {
    // Marks where this fin's vertices begin, so that the push below leaves everything built
    // earlier alone.
    const first = builder.count;
    const finRays = pickRays(rays, paired.rays).map(id => {
      const ray = rayAt(shape, section, rays > 1 ? id / (rays - 1) : 0, pose === 'dead');
      // Splits the length into parts out, up and back. A level ray of 0.2 with a spread of 0.35
      // goes 0.069 out and 0.188 back.
      const out = Math.sin(ray.spread) * Math.cos(ray.rise) * ray.length;
      const back = Math.cos(ray.spread) * Math.cos(ray.rise) * ray.length;
      return {
        base: [side * ray.x, ray.y, z] as const,
        tip: [side * (ray.x + out), ray.y + Math.sin(ray.rise) * ray.length, z - back] as const,
        from: u * shape.body,
        to: u * shape.body + back,
        id,
      };
    });
    addFinMembrane(builder, part, finRays, { steps: paired.steps, notch: notches ? 0.035 : 0 });
    pushOutOfBody(builder, shape, side, first);
  }
}

function pelvicRay({ pelvic }: FishShape, section: FishSection, s: number, isDead: boolean): PairedRay {
  // From the first ray to the last, roots move outward, lengths shrink to 0.55 and the rays droop
  // more.
  return {
    x: section.halfWidth * (0.22 + 0.12 * s),
    y: -0.88 * section.lowerHeight,
    length: pelvic.len * (1 - 0.45 * s),
    rise: lerp(-0.35, -0.75, s),
    spread: isDead ? 0.14 : 0.35,
  };
}

function pectoralRay({ pectoral }: FishShape, section: FishSection, s: number, isDead: boolean): PairedRay {
  // The roots run down a line centred on `pectoral.y`, from half a base above it to half a base
  // below.
  const y = pectoral.y + pectoral.base * (0.5 - s);
  const [rise, share] = pectoralOutline(pectoral.shape, s);
  return {
    x: 0.94 * sectionHalfWidth(section, y),
    y,
    length: pectoral.len * share,
    rise: isDead ? 0.6 * rise - 0.08 : rise,
    spread: isDead ? 0.16 : pectoral.spread,
  };
}

/** Rise and length of the rays, from the top one at 0 to the lowest at 1. */
function pectoralOutline(shape: FishShape['pectoral']['shape'], s: number): [rise: number, length: number] {
  // The lowest ray keeps 0.15 of the full length when falcate, 0.38 when pointed and 0.62 when
  // rounded. A rounded fin is longest at about s = 0.41, not at the top.
  switch (shape) {
    case 'falcate':
      return [lerp(0.05, -0.55, s), 1 - 0.85 * s ** 0.55];
    case 'pointed':
      return [lerp(0.1, -0.85, s), 1 - 0.62 * s ** 0.9];
    case 'rounded':
      return [lerp(0.25, -1.1, s), 0.62 + 0.38 * Math.sin(Math.PI * (0.15 + 0.85 * s))];
  }
}

/**
 * Reads to the end of the positions, so it has to run right after the fin is added, before any
 * other vertices follow.
 */
function pushOutOfBody(builder: FishMeshBuilder, shape: FishShape, side: number, firstVertex: number) {
  const { positions } = builder;
  for (let k = 3 * firstVertex; k < positions.length; k += 3) {
    // Gets `u` back from z; the clamp lets tips that trail past the tail use the last section.
    const section = fishSection(shape, clamp((0.5 - positions[k + 2]) / shape.body, 0, 1));
    const skin = sectionHalfWidth(section, positions[k + 1]) + CLEARANCE;
    // Only x changes, and vertices already clear of the skin keep their place.
    if (Math.abs(positions[k]) < skin) positions[k] = side * skin;
  }
}
