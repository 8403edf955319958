/**
 * The tiling surfaces of the stalls, in the order of their layers. `size` is the side of one tile in metres, `grain`
 * the axis of the image along which the boards' grain or the iron's ribs run.
 */
export const STALL_SURFACES = [
  { name: 'weathered_brown_planks', size: 1.8, grain: 'u' },
  { name: 'weathered_planks', size: 2, grain: 'v' },
  { name: 'worn_corrugated_iron', size: 1.8, grain: 'v' },
  { name: 'weathered_peeling_timber', size: 1.1, grain: 'v' },
] as const;

export type StallSurface = (typeof STALL_SURFACES)[number];

/**
 * The iron's ribs, in its sheets as in its texture: `ribs` to a tile, their crests `phase` past its edge,
 * `amplitude` metres up and down.
 */
export const CORRUGATION = { ribs: 16, phase: 1.029, amplitude: 0.011 } as const;

/** What covers a vertex of a stall: one of the surfaces, a prop's own texture, or a procedural look below zero. */
export const STALL_LAYERS = {
  WALL: 0,
  DECK: 1,
  TIN: 2,
  /** Shows through the paint of the signs. */
  PAINTED: 3,
  /** The first of the props' layers. */
  PROP: 100,
  ICE: -1,
  SIGN: -2,
  CHALK: -3,
  /** Roughness and metalness come from the vertex. */
  PLAIN: -4,
  ROPE: -5,
  FLOAT: -6,
  DIAL: -7,
} as const;

/** The prop layer of the lantern's panes. */
export const LANTERN_GLASS_LAYER = STALL_LAYERS.PROP + 7;

/** Left, top, right and bottom in texture coordinates, from the top of the image. */
export type SignRect = readonly [left: number, top: number, right: number, bottom: number];

/** What is painted where on signs.png. */
export const SIGN_RECTS = {
  joe: [0, 0, 1, 0.25],
  marta: [0, 0.25, 0.72, 0.5],
  prices: [0, 0.5, 0.5, 1],
  dial: [0.75, 0.5, 1, 1],
  /** Nothing is written here. */
  blank: [0.99, 0.99, 1, 1],
} as const satisfies Record<string, SignRect>;
