import type { Matrix4 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { poseMatrix } from '../../render/kit/poseMatrix.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';

export type FishKind = 'whole' | 'split' | 'head' | 'trunk' | 'ice' | 'leaf' | 'lobster';
export type FishPose = 'side' | 'sideFlip' | 'tail' | 'tailFlat' | 'gill' | 'flat';

/** How a displayed fish looks; what is left out is up to the collection. */
export interface FishLook {
  seed?: number;
  /** Bends of the body: sideways toward the belly or back, and along the spine. */
  sag?: number;
  curl?: number;
  jaw?: number;
  blood?: number;
  cloudy?: number;
  dried?: number;
  wet?: number;
  /** The body's point that lands on the given place, in lengths of the fish. */
  anchor?: Point;
}

/** Collects the village's fish, ice, leaves and lobsters, to draw them with materials of their own. */
export interface FishDisplay {
  add(
    kind: FishKind,
    species: string | undefined,
    matrix: Matrix4,
    pose: FishPose,
    length: number,
    look: FishLook,
  ): void;
  /** The height at which a fish lies on its side. */
  restHeight(species: string, length: number): number;
  /** The points by which it hangs. */
  tailAnchor(species: string): Point;
  gillAnchor(species: string): Point;
}

/** A kit whose tables and racks may bear fish; without a display they stay empty. */
export interface FishKit extends MeshKit {
  fishDisplay?: FishDisplay;
}

interface DisplayFish extends FishLook {
  species?: string;
  len?: number;
  kind?: FishKind;
  pose?: FishPose;
  /** Lies on its other side. */
  flip?: boolean;
  ry?: number;
  rx?: number;
  rz?: number;
}

/** A fish that lies on (x, y, z) or, in the poses `tail` and `gill`, hangs from there. */
export function addDisplayFish(kit: FishKit, x: number, y: number, z: number, fish: DisplayFish) {
  const { fishDisplay, frame } = kit;
  if (!fishDisplay) return;
  const {
    species = 'redSnapper',
    len = 0.4,
    kind = 'whole',
    pose = 'side',
    flip,
    ry,
    rx,
    rz,
    ...look
  } = fish;
  const split = kind === 'split';
  const placed = (height: number) => poseMatrix(x, height, z, ry, rx, rz).premultiply(frame);
  if (pose === 'tail') {
    const anchored = { ...look, anchor: fishDisplay.tailAnchor(species) };
    fishDisplay.add(kind, species, placed(y), split ? 'tailFlat' : 'tail', len, anchored);
  } else if (pose === 'gill') {
    const anchored = { ...look, anchor: fishDisplay.gillAnchor(species) };
    fishDisplay.add(kind, species, placed(y), 'gill', len, anchored);
  } else {
    const height = y + (split ? 0.012 : fishDisplay.restHeight(species, len));
    fishDisplay.add(kind, species, placed(height), flip ? 'sideFlip' : pose, len, look);
  }
}

/** A heap of crushed ice. */
export function addIce(kit: FishKit, x: number, y: number, z: number, size: number, seed = 0.5) {
  const matrix = poseMatrix(x, y, z, seed * 6.28).premultiply(kit.frame);
  kit.fishDisplay?.add('ice', undefined, matrix, 'flat', size, { seed });
}

/** A banana leaf to lay fish on. */
export function addLeaf(
  kit: FishKit,
  x: number,
  y: number,
  z: number,
  yaw = 0,
  size = 0.9,
  seed = 0.5,
  roll = 0,
) {
  const matrix = poseMatrix(x, y, z, yaw, 0, roll).premultiply(kit.frame);
  kit.fishDisplay?.add('leaf', undefined, matrix, 'flat', size, { seed, anchor: [0, 0, 0] });
}

export function addLobster(
  kit: FishKit,
  x: number,
  y: number,
  z: number,
  yaw = 0,
  size = 0.3,
  seed = 0.5,
  tilt = 0,
) {
  const matrix = poseMatrix(x, y + 0.035 * size, z, yaw, tilt).premultiply(kit.frame);
  kit.fishDisplay?.add('lobster', undefined, matrix, 'flat', size, { seed });
}
