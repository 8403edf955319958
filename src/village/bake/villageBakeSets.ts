import grime from './grime.wgsl?raw';
import hard from './hard.wgsl?raw';
import net from './net.wgsl?raw';
import paint from './paint.wgsl?raw';
import roof from './roof.wgsl?raw';
import rope from './rope.wgsl?raw';
import stone from './stone.wgsl?raw';
import thatch from './thatch.wgsl?raw';
import wood from './wood.wgsl?raw';

export type VillageTextureName =
  | 'woodA'
  | 'woodN'
  | 'paintN'
  | 'roofA'
  | 'roofN'
  | 'thatchA'
  | 'thatchN'
  | 'stoneA'
  | 'stoneN'
  | 'hardA'
  | 'hardN'
  | 'grime'
  | 'rope'
  | 'net';

/** The texture of normals, roughness and occlusion that is derived from a pattern's relief. */
export interface BakeRelief {
  readonly nra: VillageTextureName;
  /** Metres that one repeat covers along x and y. */
  readonly tile: readonly [number, number];
  /** Metres of relief for each unit of the pattern's height. */
  readonly height: number;
  /** Strength of the occlusion. */
  readonly ao: number;
}

export interface VillageBakeSet {
  readonly name: string;
  /** In texels. */
  readonly size: readonly [number, number];
  /** The texture of colours or masks. */
  readonly out?: VillageTextureName;
  readonly relief?: BakeRelief;
  /** WGSL that defines `vlgGen`. */
  readonly pattern: string;
}

/** What is baked, in this order. */
export const villageBakeSets: readonly VillageBakeSet[] = [
  {
    name: 'wood',
    size: [1024, 1024],
    out: 'woodA',
    relief: { nra: 'woodN', tile: [2, 1], height: 0.0022, ao: 1.2 },
    pattern: wood,
  },
  {
    name: 'paint',
    size: [512, 512],
    relief: { nra: 'paintN', tile: [1, 0.5], height: 0.0016, ao: 0.6 },
    pattern: paint,
  },
  {
    name: 'roof',
    size: [512, 1024],
    out: 'roofA',
    relief: { nra: 'roofN', tile: [0.84, 1.68], height: 0.022, ao: 0.9 },
    pattern: roof,
  },
  {
    name: 'thatch',
    size: [1024, 1024],
    out: 'thatchA',
    relief: { nra: 'thatchN', tile: [1, 1], height: 0.035, ao: 1.3 },
    pattern: thatch,
  },
  {
    name: 'stone',
    size: [1024, 1024],
    out: 'stoneA',
    relief: { nra: 'stoneN', tile: [2, 2], height: 0.02, ao: 1.1 },
    pattern: stone,
  },
  {
    name: 'hard',
    size: [512, 512],
    out: 'hardA',
    relief: { nra: 'hardN', tile: [1, 1], height: 0.0012, ao: 0.8 },
    pattern: hard,
  },
  { name: 'grime', size: [512, 512], out: 'grime', pattern: grime },
  { name: 'rope', size: [256, 256], out: 'rope', pattern: rope },
  { name: 'net', size: [256, 256], out: 'net', pattern: net },
];
