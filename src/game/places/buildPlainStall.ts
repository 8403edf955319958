/*
 * Builds the geometry of a plain market stall from many small coloured parts. Three helpers add
 * boards, roof and goods to one shared PropParts, and its merged() then returns a single geometry.
 * They also share one random source and draw from it in turn, so an extra draw in an earlier step
 * changes the offsets of all that follows. Lengths are in metres, with the customers on the +z
 * side and the ground at y = 0.
 */
import { BoxGeometry, type BufferGeometry, Vector3 } from 'three';
import { boxPart, cylinderPart, rodBetween, spherePart } from '../../render/parts/partShapes.ts';
import { StallRandom } from '../stall/StallRandom.ts';
import { PropParts } from './PropParts.ts';
import { across, plain, rusty, slate, upright } from './plainLooks.ts';

const IRON = rusty(0x8c9296, 0.55, 0.7);
/**
 * Each post is x, z and height above the ground; the two at the customers' side are taller, to
 * carry the tilted roof.
 */
const POSTS = [
  [-1.25, 0.75, 2.45],
  [1.25, 0.75, 2.42],
  [-1.25, -0.75, 2.12],
  [1.25, -0.75, 2.15],
] as const;
/** The beach slopes under the stall: its posts reach so far into the ground. */
const POST_DEPTH = 0.4;
const FRONT = [0x8e7e68, 0x7a6b58, 0x9a8c78, 0x6f624f];
const FLOOR = [0x7a6b58, 0x6f624f, 0x857562];
const SIDES = [0x857562, 0x77684f, 0x928470];
const BACK = [0x7f6f5b, 0x8a7a64, 0x6d604e];
const BUOYS = [0xe2552a, 0xf2c230, 0xe8e2d0, 0x2f8f6f, 0xe2552a];
/** The roof rises toward the customers. */
const ROOF_TILT = -0.16;

/** Joe's stall of boards under an iron roof. It faces +z. */
export function buildPlainStall(): BufferGeometry {
  const parts = new PropParts();
  const random = new StallRandom(7);
  addBoards(parts, random);
  addRoof(parts, random);
  addGoods(parts, random);
  return parts.merged();
}

function addBoards(parts: PropParts, random: StallRandom) {
  const jit = (amount: number) => random.jit(amount);
  for (const [x, z, height] of POSTS) {
    const post = boxPart(0.1, height + POST_DEPTH, 0.1);
    // The centre sits so that the top ends at `height` and the foot at -POST_DEPTH: for 2.45 the
    // post is 2.85 long, centred at 1.025, and spans -0.4 to 2.45.
    parts.add(post, upright(0x7d6c58), x, (height - POST_DEPTH) / 2, z, jit(0.03), 0, jit(0.03));
  }
  let y = 0.12;
  for (let row = 0; row < 7; row++) {
    const height = 0.12 + 0.04 * random.rnd();
    // The second board has been lost.
    if (row !== 1) {
      const board = boxPart(2.56 + jit(0.05), height - 0.012, 0.025);
      parts.add(board, across(FRONT[row % 4]), jit(0.03), y + height / 2, 0.8, 0, jit(0.02), jit(0.015));
    }
    // The lost board raises y too, which is what leaves its gap open.
    y += height;
  }
  for (let i = 0; i < 4; i++) {
    const look = across(i % 2 ? 0x9b8b74 : 0x8d7d68);
    parts.add(boxPart(2.7, 0.045, 0.15), look, jit(0.02), 1.02, 0.66 + 0.155 * i, 0, jit(0.015));
  }
  parts.add(boxPart(2.5, 0.035, 0.3), across(0x7a6b58), 0, 0.7, -0.63);
  for (let i = 0; i < 9; i++) {
    const board = boxPart(2.52, 0.04, 0.165 + jit(0.01));
    parts.add(board, across(FLOOR[i % 3]), jit(0.02), 0.04, -0.7 + 0.172 * i, 0, jit(0.02));
  }
  for (const x of [-1.3, 1.3]) {
    // Slats 0.13 wide stand 0.145 apart, so 15 mm of daylight shows between them.
    for (let i = 0; i < 11; i++) {
      const slat = boxPart(0.022, 1 + jit(0.06), 0.13);
      parts.add(slat, upright(SIDES[i % 3]), x, 0.52, -0.72 + 0.145 * i, 0, 0, jit(0.02));
    }
  }
  for (let i = 0; i < 18; i++) {
    const board = boxPart(0.135, 2.05 + jit(0.05), 0.022);
    parts.add(board, upright(BACK[i % 3]), -1.25 + 0.147 * i, 1.03, -0.8, jit(0.01));
  }
}

function addRoof(parts: PropParts, random: StallRandom) {
  // At the front posts, z = 0.75, the tilt lifts the rafters by about 0.12, from 2.33 to the 2.45
  // of the tallest post.
  for (const x of [-1.25, 0, 1.25]) {
    parts.add(boxPart(0.07, 0.09, 2), upright(0x6d604e), x, 2.33, 0, ROOF_TILT);
  }
  // Sheets 0.8 wide lie 0.76 apart and so overlap by 4 cm. The last one sits 3 cm higher and is
  // tilted by -0.13 instead of -0.16, as if loose.
  for (let i = 0; i < 4; i++) {
    const isLast = i === 3;
    const y = 2.4 + (isLast ? 0.03 : 0);
    const tilt = ROOF_TILT + (isLast ? 0.03 : 0);
    const sheet = rippledSheetGeometry(0.8, 2.1, 9);
    parts.add(sheet, IRON, -1.14 + 0.76 * i, y, 0.04, tilt, random.jit(0.02), random.jit(0.02));
  }
}

function addGoods(parts: PropParts, random: StallRandom) {
  parts
    .add(boxPart(0.9, 0.22, 0.5), plain(0x2f6f8f, 0.5), -0.55, 1.15, 0.85)
    .add(boxPart(0.84, 0.03, 0.44), plain(0xe7eef0, 0.15), -0.55, 1.255, 0.85);

  // The scale.
  const hook = rodBetween(new Vector3(0.6, 2.25, 0.62), new Vector3(0.6, 1.75, 0.62), 0.006, 4);
  parts
    .add(hook, { color: 0x555a5c, rough: 0.4, metal: 1 })
    .add(cylinderPart(0.1, 0.1, 0.05, 18), rusty(0xc9c2b0, 0.5, 0.4), 0.6, 1.66, 0.62, Math.PI / 2)
    .add(cylinderPart(0.14, 0.11, 0.05, 16), { color: 0xa9b0b3, rough: 0.35, metal: 1 }, 0.6, 1.45, 0.62);

  BUOYS.forEach((color, i) => {
    const x = -1.1 + 0.5 * i;
    const string = rodBetween(new Vector3(x, 2.4, 0.95), new Vector3(x, 2.1, 0.95), 0.004, 3);
    parts
      .add(spherePart(0.06, 10, 8), plain(color, 0.5), x, 2.05 + random.jit(0.1), 0.95)
      .add(string, plain(0xcbb999, 0.9));
  });

  // Mirrored, a wall shows its inside.
  parts
    .add(cylinderPart(0.16, 0.13, 0.3, 14, 1, true), rusty(0x3d6d8a, 0.6), 1.6, 0.15, 0.9)
    .add(cylinderPart(0.15, 0.12, 0.3, 14, 1, true), plain(0x2a2a2a, 0.9), 1.6, 0.15, 0.9, 0, 0, 0, -1, 1, 1)
    .add(cylinderPart(0.15, 0.15, 0.02, 14), plain(0x2a2a2a, 0.9), 1.6, 0.02, 0.9)
    .add(boxPart(0.55, 0.75, 0.03), slate, 1.75, 0.4, 1, -0.28, 0.3)
    .add(boxPart(0.6, 0.8, 0.02), upright(0x7a6b58), 1.75, 0.4, 0.985, -0.28, 0.3);
}

/** A sheet of corrugated iron, its waves side by side across the width. */
export function rippledSheetGeometry(width: number, depth: number, waves: number): BufferGeometry {
  // Four segments to a wave put vertices on its zero points, crest and trough: 9 waves give 36
  // segments. With 0 waves the minimum of 2 still makes a valid, flat sheet.
  const sheet = new BoxGeometry(width, 0.012, depth, Math.max(2, 4 * waves), 1, 1);
  const { position } = sheet.attributes;
  for (let i = 0; i < position.count; i++) {
    const wave = Math.sin((position.getX(i) / width + 0.5) * waves * 2 * Math.PI);
    // Top and bottom vertices at the same x move alike, so the sheet keeps its thickness of 12 mm.
    position.setY(i, position.getY(i) + 0.012 * wave);
  }
  // The box's own normals still point as on a flat sheet; without new ones the waves would hardly
  // show in the light.
  sheet.computeVertexNormals();
  return sheet;
}
