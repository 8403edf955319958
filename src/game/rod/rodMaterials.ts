/*
 * Holds the look of each rod material and the numbers of the reel's motions. A builder names a
 * material and, where the part moves, a motion; buildRodGeometry.ts joins the two when it prepares
 * the part, so one material can serve several motions, as gold does on the housing, the spool and
 * the crank. `satisfies` checks the entries against PartOptions while keeping their keys as
 * literal names.
 */
import type { PartOptions } from '../../render/parts/partKit.ts';
import { gamePropPatterns as pattern } from '../props/gamePropPatterns.ts';

/** What the rod and its reel are made of. */
export const ROD_MATERIALS = {
  blank: { color: 0x15191e, rough: 0.42, metal: 0.15, pattern: pattern.carbon },
  wrap: { color: 0x0c0d10, rough: 0.35, pattern: pattern.thread },
  goldWrap: { color: 0x8a6a2a, rough: 0.3, metal: 0.4, pattern: pattern.thread },
  grip: { color: 0x2a2b2d, rough: 0.82, pattern: pattern.eva },
  rubber: { color: 0x151515, rough: 0.8, pattern: pattern.rubber },
  metal: { color: 0x2d3034, rough: 0.32, metal: 0.85, pattern: pattern.machined },
  seat: { color: 0x1c1e21, rough: 0.45, metal: 0.2 },
  nut: { color: 0x3a3d42, rough: 0.35, metal: 0.9, pattern: pattern.knurl },
  guide: { color: 0x2a2c2f, rough: 0.25, metal: 1, pattern: pattern.machined },
  insert: { color: 0x55595e, rough: 0.12, metal: 0.3 },
  polished: { color: 0xb7bcc0, rough: 0.16, metal: 1, pattern: pattern.machined },
  gold: { color: 0xa88d5a, rough: 0.24, metal: 1, pattern: pattern.machined },
  body: { color: 0x111214, rough: 0.4, metal: 0.3 },
  drag: { color: 0x111214, rough: 0.4, metal: 0.3, pattern: pattern.knurl },
  braid: { color: 0x7f9a5a, rough: 0.7, pattern: pattern.braid },
  line: { color: 0x9fb07e, rough: 0.6 },
  knob: { color: 0x1d1e20, rough: 0.8, pattern: pattern.rubber },
} as const satisfies Record<string, PartOptions>;

/**
 * Follows the table's keys: a new entry is usable at once, and a misspelt material in a parts
 * table fails to compile.
 */
export type RodMaterial = keyof typeof ROD_MATERIALS;

/** Which of the reel's motions a part follows. */
export const REEL_MOTION = { fixed: 0, rotor: 1, bail: 2, crank: 3, spool: 4, braid: 5, line: 6 } as const;
