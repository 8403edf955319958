/*
 * Builds one stall's geometry from tables of boards and props, given in the stall's own frame with
 * y counted up from the ground at the site. Each table goes to a placing helper, which turns its
 * entries into matrices for one shared builder; the builder gathers the parts and its final
 * `build` returns them as a single geometry. Random tints and small misalignments are drawn from
 * that same builder along the way. The tray's parts also pass through a common tilt, and what
 * stands beside the stall takes its height from the `ground` function. Many heights are typed out
 * in the tables, so moving the counter means changing several entries together.
 */
import type { BufferGeometry } from 'three';
import type { LampShelter } from '../../light/LampShelter.ts';
import { smoothstep } from '../../math/numbers.ts';
import { addChalkBoard } from './addChalkBoard.ts';
import { addHangingNet } from './addHangingNet.ts';
import { addScale } from './addScale.ts';
import { netFloatGeometry } from './netFloats.ts';
import { StallBuilder } from './StallBuilder.ts';
import type { StallProps } from './StallKit.ts';
import type { Triple } from './StallVertices.ts';
import {
  addBoards,
  addGroundProps,
  addProps,
  type GroundHeight,
  type GroundProp,
  onGround,
  type PlacedProp,
  type StallBoard,
} from './stallPlacing.ts';
import { stallMatrix } from './stallShapes.ts';
import { SIGN_RECTS, STALL_LAYERS } from './stallTables.ts';

const { DECK, WALL, SIGN, PLAIN, FLOAT } = STALL_LAYERS;
const QUARTER = Math.PI / 2;

/** Of its upper side, over the ground at the site. */
export const FISH_STAND_DECK_TOP = 0.06;
/**
 * Upper side of the counter board in FRAME: 1.02 + 0.05 / 2. The tray's underside, 1.0575 -
 * 0.0125, lies at the same height.
 */
const COUNTER_TOP = 1.045;
/**
 * Outer face of the tray's front board, 1.1175 + 0.0125. With COUNTER_TOP it gives the edge about
 * which the tray tips.
 */
const TRAY_FRONT = 1.13;
/** The roof rises toward the customers. */
const ROOF_TILT = -0.16;
/** The sides reach up to the counter, the back to the roof. In front the counter juts out, and so shades more. */
export const FISH_STAND_SHELTER: LampShelter = {
  x: 0,
  z: 0,
  yaw: 0,
  half: [1.3, 0.83],
  walls: [1.075, 1.075, 1.2, 2.4],
  roof: 2.43,
  roofSlope: Math.tan(-ROOF_TILT),
};
/** The beach slopes under the stall: its posts and its skirting reach so far into the ground. */
const POST_DEPTH = 0.4;
/**
 * Reaches from -0.24 up to 0.06, so its upper edge is level with the deck.
 */
const SKIRT = { size: 0.3, y: -0.09 } as const;

/**
 * `height` is that of the top over the ground; the buried part is added below. For 2.45 the post
 * is 2.85 long with its middle at 1.025, and so runs from -0.4 to 2.45.
 */
const post = (x: number, z: number, height: number): StallBoard => ({
  size: [0.1, height + POST_DEPTH, 0.1],
  at: [x, (height - POST_DEPTH) / 2, z],
  crooked: [0.2, 0.03, 0.03],
  along: 'y',
});

const FRAME: readonly StallBoard[] = [
  { size: [2.6, 0.04, 1.62], at: [0, 0.04, -0.02], along: 'x' },
  post(-1.25, 0.75, 2.45),
  post(1.25, 0.75, 2.42),
  post(-1.25, -0.75, 2.12),
  post(1.25, -0.75, 2.15),
  { size: [2.72, 0.12, 0.07], at: [0, 2.36, 0.8], crooked: [0, 0, 0.01], along: 'x' },
  { size: [2.72, 0.1, 0.07], at: [0, 2.06, -0.8], along: 'x' },
  { size: [2.6, 2.05, 0.03], at: [0, 1.05, -0.815], along: 'x', layer: WALL },
  { size: [0.03, 1.05, 1.55], at: [-1.3, 0.55, 0], along: 'z', layer: WALL },
  { size: [0.03, 1.05, 1.55], at: [1.3, 0.55, 0], along: 'z', layer: WALL },
  // The counter and the shelf behind it.
  { size: [2.6, 0.98, 0.03], at: [0, 0.53, 0.815], along: 'x', layer: WALL },
  { size: [0.08, 0.98, 0.03], at: [-1.24, 0.53, 0.84], along: 'y' },
  { size: [0.08, 0.98, 0.03], at: [1.24, 0.53, 0.84], along: 'y' },
  { size: [2.72, 0.05, 0.56], at: [0, 1.02, 0.86], crooked: [0, 0, 0.008], along: 'x' },
  { size: [2.5, 0.035, 0.3], at: [0, 0.7, -0.63], along: 'x' },
  { size: [0.03, 0.18, 0.26], at: [-1.1, 0.6, -0.66], along: 'y' },
  { size: [0.03, 0.18, 0.26], at: [0, 0.6, -0.66], along: 'y' },
  { size: [0.03, 0.18, 0.26], at: [1.1, 0.6, -0.66], along: 'y' },
  // The rafters.
  { size: [0.07, 0.09, 2], at: [-1.25, 2.33, 0], turn: [0, ROOF_TILT], along: 'z' },
  { size: [0.07, 0.09, 2], at: [0, 2.33, 0], turn: [0, ROOF_TILT], along: 'z' },
  { size: [0.07, 0.09, 2], at: [1.25, 2.33, 0], turn: [0, ROOF_TILT], along: 'z' },
];

/**
 * Having a `uv2Rect`, the sign gets no tint from `addBoards`: the painted picture alone gives its
 * colour.
 */
const SIGN_BOARD: readonly StallBoard[] = [
  {
    size: [2.3, 0.32, 0.035],
    at: [0, 2.13, 0.855],
    crooked: [0, 0, 0.01],
    along: 'x',
    layer: SIGN,
    uv2Rect: SIGN_RECTS.joe,
  },
];

/** The tray as it would lie flat. */
const TRAY: readonly StallBoard[] = [
  { size: [0.98, 0.025, 0.54], at: [-0.55, 1.0575, 0.86], along: 'x' },
  { size: [0.98, 0.25, 0.025], at: [-0.55, 1.17, 0.6025], along: 'x' },
  { size: [0.025, 0.25, 0.49], at: [-1.0275, 1.17, 0.86], along: 'z' },
  { size: [0.98, 0.22, 0.025], at: [-0.55, 1.155, 1.1175], along: 'x' },
  { size: [0.025, 0.25, 0.49], at: [-0.0725, 1.17, 0.86], along: 'z' },
];

/** It leans toward the customers, on chocks under its back. */
export const FISH_TRAY_TILT = stallMatrix(0, COUNTER_TOP, TRAY_FRONT, 0, 0.24).multiply(
  stallMatrix(0, -COUNTER_TOP, -TRAY_FRONT),
);
/**
 * They stand upright on the counter and are added without the tray's tilt.
 */
const CHOCKS: readonly StallBoard[] = [-0.95, -0.15].map(x => ({
  size: [0.06, 0.1, 0.05],
  at: [x, COUNTER_TOP + 0.05, 0.65],
  along: 'y',
}));

/** Below the floor, where the beach falls away. */
const SKIRTING: readonly StallBoard[] = [
  { size: [2.64, SKIRT.size, 0.025], at: [0, SKIRT.y, 0.815], along: 'x' },
  { size: [2.64, SKIRT.size, 0.025], at: [0, SKIRT.y, -0.82], along: 'x' },
  { size: [0.025, SKIRT.size, 1.62], at: [-1.3, SKIRT.y, 0], along: 'z' },
];

/**
 * The cutting board's height is COUNTER_TOP typed out, and the knife lies 0.049 above that; both
 * must follow if the counter moves.
 */
const ON_THE_COUNTER: readonly PlacedProp[] = [
  { prop: 'wooden_cutting_board', at: [0.32, 1.045, 0.88], turn: [0.12] },
  { prop: 'fish_knife', at: [0.3, 1.094, 0.84], turn: [1.1, -QUARTER] },
];

/**
 * The lantern hangs on the short rope in `buildFishStall`, which repeats its x and z: move both
 * together.
 */
const ON_THE_WALLS: readonly PlacedProp[] = [
  { prop: 'lifebuoy', at: [1.345, 1.05, -0.3], turn: [QUARTER + 0.03, 0, 0.1] },
  { prop: 'wooden_lantern_01', at: [-0.9, 1.64, 0.1], turn: [0.4] },
  { prop: 'fishermans_hat', at: [-0.4, 1.72, -0.73], turn: [0.2, QUARTER - 0.3] },
];

/**
 * The second crate stands on the first. Each takes the ground's height and slope at its own x and
 * z, so the two must stay close together or the stack comes apart on a slope.
 */
const ON_THE_GROUND: readonly GroundProp[] = [
  { prop: 'wooden_crate_01', x: -1.85, z: 0.25, yaw: QUARTER + 0.06 },
  { prop: 'wooden_crate_01', x: -1.84, z: 0.28, up: 0.335, yaw: QUARTER - 0.1 },
  { prop: 'wooden_crate_02', x: 1.8, z: -0.2, yaw: 0.03 },
  { prop: 'wooden_bucket_01', x: 1.55, z: 1.05, yaw: 0.7 },
];

const RED: Triple = [0.75, 0.22, 0.08];
const FLOATS: readonly Triple[] = [RED, [0.82, 0.8, 0.74], [0.78, 0.6, 0.12], RED];

/** Joe's stall by the pier. It faces +z. */
export function buildFishStall(assets: StallProps, ground: GroundHeight): BufferGeometry {
  const builder = new StallBuilder(assets, 7);
  addBoards(builder, FRAME, timber);
  addRoof(builder);
  addBoards(builder, SIGN_BOARD, timber);
  // The boards are placed flat first and then tipped as one by the frame, which keeps the tray's
  // corners closed.
  addBoards(builder, TRAY, timber, FISH_TRAY_TILT);
  addBoards(builder, CHOCKS, timber);
  addIce(builder);
  addProps(builder, ON_THE_COUNTER);
  addScale(builder, 0.62, 0.84);
  addFloats(builder);
  addProps(builder, ON_THE_WALLS);
  builder.rope(
    [
      [-0.9, 2.32, 0.1],
      [-0.9, 2.16, 0.1],
    ],
    0.004,
  );
  builder.coil(-0.95, FISH_STAND_DECK_TOP, -0.5, 0.2, 5, 0.012, [0.66, 0.58, 0.42]);
  addHangingNet(builder, -1.335, 1.08, -0.68, 0.62, 0.8);
  addGroundProps(builder, ON_THE_GROUND, ground);
  addChalkBoard(builder, onGround(ground, 1.95, 1.45, -0.35), { layer: DECK, color: timber(builder) });
  addBoards(builder, SKIRTING, timber);
  return builder.build(underRoof);
}

/** Toward the edges of the roof more and more of the sky looks in. */
function underRoof(x: number, y: number, z: number): number {
  // The limit follows the roof's slope, about 0.2 beneath the sheets: 2.33 at z = 0.8, but 2.07 at
  // z = -0.8. What lies above it, the roof included, gets 0.
  const isBelow = y < 2.2 - Math.sin(ROOF_TILT) * z;
  // The edges run from high to low, so each factor falls outward: at x = 1.5 the first is 0.5. In
  // the middle of the stall the result is 0.9.
  return isBelow ? 0.9 * smoothstep(1.9, 1.1, Math.abs(x)) * smoothstep(1.5, 0.4, Math.abs(z)) : 0;
}

/** No two boards have weathered alike. */
function timber(builder: StallBuilder): Triple {
  // One lightness serves all three channels, while green and blue stray slightly for a change of
  // hue. If every draw is 0.5, the tint is about [0.97, 0.965, 0.941].
  const light = 0.86 + 0.22 * builder.rnd();
  return [light, light * (0.97 + 0.05 * builder.rnd()), light * (0.94 + 0.06 * builder.rnd())];
}

function addRoof(builder: StallBuilder) {
  for (let i = 0; i < 3; i++) {
    // The last sheet lies on its neighbour.
    const lift = i === 2 ? 0.02 : 0;
    // Sheets 0.98 wide stand 0.9 apart, so neighbours overlap by 0.08. The small rise of 0.006 per
    // sheet keeps them from lying in one plane; the last sheet's `lift` also serves as an angle
    // and flattens its pitch from -0.16 to -0.14.
    const yaw = builder.jit(0.02);
    const roll = builder.jit(0.02);
    const matrix = stallMatrix(-0.9 + 0.9 * i, 2.405 + 0.006 * i + lift, 0.04, yaw, ROOF_TILT + lift, roll);
    builder.corrugated(0.98, 2.12, matrix, builder.rnd());
  }
}

function addIce(builder: StallBuilder) {
  // `multiply` changes the matrix it is called on, so without the clone each part would shift the
  // shared FISH_TRAY_TILT for everything after it.
  const inTray = (x: number, y: number, z: number) => FISH_TRAY_TILT.clone().multiply(stallMatrix(x, y, z));
  for (const x of [-0.478, 0.478]) {
    for (const z of [-0.258, 0.258]) {
      // One post for each corner, centred where two side boards meet. PLAIN takes its roughness
      // and metalness from the vertex, hence `params`.
      builder.box(0.05, 0.2, 0.05, inTray(-0.55 + x, 1.155, 0.86 + z), {
        layer: PLAIN,
        color: [0.55, 0.57, 0.56],
        params: [0.45, 1],
      });
    }
  }
  // The space between the boards is 0.93 by 0.49, which leaves a gap of 0.005 all round. Before
  // tilting, the ice lies 0.02 below the rim of the front board, the lowest of the four.
  builder.ice(0.92, 0.48, inTray(-0.55, 1.245, 0.86), 0.02);
}

/** On strings from the corner of the roof. */
function addFloats(builder: StallBuilder) {
  // They hang one below the other, every second one further out: the float at i = 1 is at [-1.43,
  // 1.75, 0.87]. Its string ends 0.11 above its middle, just past half its length of 0.095.
  FLOATS.forEach((color, i) => {
    const x = -1.36 - 0.07 * (i % 2);
    const y = 1.95 - 0.2 * i;
    const z = 0.82 + 0.05 * (i % 2);
    const matrix = stallMatrix(x, y, z, 3 * builder.rnd(), builder.jit(0.3), builder.jit(0.3));
    builder.geometry(netFloatGeometry(), matrix, { layer: FLOAT, color });
    builder.rope(
      [
        [-1.31, 2.25 - 0.05 * i, 0.8],
        [x, y + 0.11, z],
      ],
      0.005,
    );
  });
}
