/*
 * Joins the ground's WGSL snippets into one text, headed by constants worked out from the world
 * layout, the palette and the turf ranges, so that shader and CPU share the same numbers. All of
 * it is built once, when the module loads. The surface snippet is exported separately, without
 * those constants.
 */
import { wgslFloat, wgslNumbers } from '../gpu/wgslText.ts';
import beach from './ground/beach.wgsl?raw';
import ground from './ground/ground.wgsl?raw';
import groundLook from './ground/groundLook.wgsl?raw';
import plantCover from './ground/plantCover.wgsl?raw';
import rockCover from './ground/rockCover.wgsl?raw';
import scarp from './ground/scarp.wgsl?raw';
import seabed from './ground/seabed.wgsl?raw';
import surface from './ground/terrainSurface.wgsl?raw';
import { groundPalette } from './groundPalettes.ts';
import { GRASS_FIELD_FADE, TURF_HEIGHTS } from './turf.ts';
import { WorldLayout } from './WorldLayout.ts';
import { wgslConstBlock, wgslRotate2 } from './wgslPalette.ts';

/** Each layer of detail is turned by its own angle, so that their tiles never line up. */
export const groundTurns = {
  MacroA: 0.7,
  MacroB: 2.1,
  Middle: 1.3,
  Fine: 2.4,
  Crowns: 0.9,
  Trees: 2.3,
  Lace: 0.4,
} as const;

const { reef, swellDir } = WorldLayout;

const vec2 = (x: number, y: number) => `vec2f(${wgslFloat(x)}, ${wgslFloat(y)})`;

/**
 * `SWELL_ACROSS` is the swell turned by a quarter: (0, -1) gives (1, 0). Points on the ground take
 * z as their second component. The reef's band runs from 0.5 to 1.15 of its radius, so a radius of
 * 100 would give 50 and 115. Each entry of `groundTurns` becomes a function, such as
 * `turnMacroA(v)`, with its cosine and sine already written in as numbers.
 */
const constants = [
  wgslConstBlock('GROUND_', groundPalette),
  `const SWELL: vec2f = ${vec2(swellDir.x, swellDir.y)};`,
  `const SWELL_ACROSS: vec2f = ${vec2(-swellDir.y, swellDir.x)};`,
  `const REEF_CENTER: vec2f = ${vec2(reef.center.x, reef.center.z)};`,
  wgslNumbers({
    REEF_INNER: 0.5 * reef.radius,
    REEF_OUTER: 1.15 * reef.radius,
    GRASS_FADE_START: GRASS_FIELD_FADE[0],
    GRASS_FADE_END: GRASS_FIELD_FADE[1],
    TURF_LOW: TURF_HEIGHTS[0],
    TURF_HIGH: TURF_HEIGHTS[1],
  }),
  ...Object.entries(groundTurns).map(
    ([name, angle]) => `fn turn${name}(v: vec2f) -> vec2f { return ${wgslRotate2('v', angle)}; }`,
  ),
];

/** The ground's looks as functions; they read the terrain material's uniforms. */
export const TERRAIN_MATERIAL_WGSL = [
  ...constants,
  ground,
  seabed,
  rockCover,
  plantCover,
  beach,
  scarp,
  groundLook,
].join('\n');

/** The terrain material's surface snippet. */
export const TERRAIN_SURFACE_WGSL = surface;
