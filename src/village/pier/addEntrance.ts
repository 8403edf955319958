/*
 * Builds the arch at the start of the pier: lintel, braces, fish sign and two lanterns. Sign and
 * lanterns can be moving or fixed, depending on what the context carries: `signB` takes the sign's
 * meshes apart from the rest, and `hang` makes a kit per lantern. Positions are measured from
 * `archLevel` and the first bent, so the parts stay together when those change.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { hardData, WOOD, woodData } from '../../render/kit/vertexData.ts';
import { lampColors } from '../burningLamps.ts';
import { addLantern } from '../props/lamps.ts';
import type { RandomStream } from '../RandomStream.ts';
import { hangLantern } from './hangingLamps.ts';
import type { HangingList, PierContext } from './PierContext.ts';
import { archLevel, pierDims, walkwayBents } from './pierDims.ts';

const { x: pierX, width, pileOff } = pierDims;
const { iron, black } = propPalette;
const cream = hexColor(0xefe9dc);
const teal = hexColor(0x2f8f8c);
const coral = hexColor(0xe07a5f);
const archZ = walkwayBents[0];

/** The sign turns about this point, at the underside of the lintel. */
export const signPivot = new Vector3(pierX, archLevel - 0.12, archZ + 0.02);

/** The arch over the first two posts, its fish sign, and a lantern at each end of the lintel. */
export function addEntranceArch(ctx: PierContext, info: HangingList) {
  const { B, rand, colliders, signB = B } = ctx;
  // Called once per piece, so that each gets its own seed.
  const painted = () => ({ tint: cream, data: woodData(rand.next(), 0.7, 0.6) });
  B.box('wood', pierX, archLevel, archZ, width + 1.1, 0.24, 0.16, { grain: 0, ...painted() });
  B.box('wood', pierX, archLevel + 0.2, archZ, width + 1.35, 0.06, 0.22, { grain: 0, ...painted() });
  for (const side of [-1, 1]) {
    // The braces lean in to 1.08 from the middle, and the sign's edge is at 0.99.
    const foot = [pierX + 1.35 * side, archLevel - 0.62, archZ] as const;
    // Steep enough to let the sign swing.
    const head = [pierX + 1.08 * side, archLevel - 0.1, archZ] as const;
    B.beam('wood', foot, head, 0.1, 0.09, painted());
  }
  addSign(signB, rand);
  for (const side of [-1, 1]) addArchLantern(ctx, info, pierX + side * (pileOff + 0.3));
  // Covers the lintel; sign and braces add no colliders here.
  colliders.addBox(new Vector3(pierX, archLevel, archZ), new Vector3(width / 2 + 0.6, 0.15, 0.1), 0, {
    tag: 'pierArch',
  });
}

function addArchLantern({ B, rand, lights, hang }: PierContext, info: HangingList, x: number) {
  const z = archZ - 0.07;
  const y = archLevel - 0.12;
  B.torus('hard', x, y - 0.005, z, 0.02, 0.005, {
    radial: 3,
    tubular: 6,
    rx: Math.PI / 2,
    tint: iron,
    data: hardData(0.5, 0.35, 0.5, 0.45),
  });
  // Drawn before the choice, so that hung and fixed lanterns leave `rand` in the same state.
  const seed = rand.next();
  const position = hang
    ? hangLantern(hang, info, new Vector3(x, y, z), seed, 0.9, 0.1)
    : addLantern(B, x, y, z, seed, 0.9);
  // Push the vector itself, not a copy: a swinging lantern's light moves through the vector this
  // list holds.
  lights.push({ position, color: lampColors.post, intensity: 4, kind: 'lantern' });
}

function addSign(B: MeshKit, rand: RandomStream) {
  const { x, y: pivotY, z } = signPivot;
  const y = archLevel - 0.52;
  B.box('wood', x, y, z, 1.9, 0.52, 0.05, {
    grain: 0,
    tint: teal,
    data: woodData(rand.next(), 0.6, 0.72, WOOD.boards),
  });
  // Larger by 0.04 on each edge but thinner than the teal board, so it shows as a cream border.
  B.box('wood', x, y, z, 1.98, 0.6, 0.03, {
    grain: 0,
    tint: cream,
    data: woodData(rand.next(), 0.6, 0.72, WOOD.boards),
  });
  for (const side of [-1, 1]) {
    B.rod('hard', [x + 0.7 * side, y + 0.26, z], [x + 0.7 * side, pivotY, z], 0.008, 0.008, {
      tint: iron,
      data: hardData(rand.next(), 0.6, 0.6, 0.5),
    });
  }
  for (const side of [1, -1]) addSignFish(B, rand, side);
}

/** A painted fish, cut from thin board: body, tail and eye. */
function addSignFish(B: MeshKit, rand: RandomStream, side: number) {
  const { x, z } = signPivot;
  const y = archLevel - 0.52;
  // The board's face is 0.025 from its middle, so the fish sits just in front of it.
  const face = z + 0.032 * side;
  const up = new Vector3(0, 0, side);
  const addSlab = (outline: readonly (readonly [x: number, y: number])[]) => {
    const points = outline.map(([dx, dy]) => new Vector3(x + dx, y + dy, face));
    B.slab('wood', points, 0.01, { up, tint: coral, data: woodData(rand.next(), 0.6, 0.75) });
  };
  addSlab(
    Array.from({ length: 14 }, (_, k) => {
      // An ellipse from x -0.6 to 0.4, so the tail, which starts at 0.36, overlaps it.
      const angle = (2 * Math.PI * k) / 14;
      return [-0.1 + 0.5 * Math.cos(angle), 0.17 * Math.sin(angle)] as const;
    }),
  );
  // The tail has a notch at 0.66; as two triangles each outline stays convex.
  addSlab([
    [0.36, 0],
    [0.72, 0.2],
    [0.66, 0],
  ]);
  addSlab([
    [0.36, 0],
    [0.66, 0],
    [0.72, -0.2],
  ]);
  B.cyl('hard', x - 0.42, y + 0.04, face - 0.002 * side, 0.035, 0.035, 0.008, {
    segs: 12,
    rx: (side * Math.PI) / 2,
    tint: black,
    data: hardData(rand.next(), 0, 0, 0.4),
  });
}
