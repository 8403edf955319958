import { Vector3 } from 'three';
import type { PlantMeshBuilder } from './PlantMeshBuilder.ts';

const UP = new Vector3(0, 1, 0);
const X_AXIS = new Vector3(1, 0, 0);

/** Centre and radius of one of the balls of leaves that make up a crown. */
export type Lobe = readonly [x: number, y: number, z: number, radius: number];

/** What all cards of a crown share. */
export interface Crown {
  crownC: Vector3;
  /** Radii along the three axes. */
  crownR: Vector3;
  rand: () => number;
  flexFn: (point: Vector3) => number;
  hScale: number;
  part: number;
}

interface CardScatter extends Crown {
  size: number;
  /** Height of a lobe in relation to its width. */
  flatten: number;
}

export interface LeafCard extends Crown {
  center: Vector3;
  size: number;
  normal: Vector3;
  yaw: number;
  lobeC: Vector3;
  lobeR: number;
  lobeId: number;
  /** The tuft that the card belongs to. */
  clumpC?: Vector3;
  clumpR?: number;
}

export interface ClumpTip {
  center: Vector3;
  radius: number;
}

const CORNERS = [
  [0, 0],
  [1, 0],
  [1, 1],
  [0, 1],
] as const;

/** A square of leaves whose normals bulge with the crown, so that light wraps round the whole. */
export function addLeafCard(builder: PlantMeshBuilder, card: LeafCard) {
  const { center, size, yaw, lobeC, lobeR, lobeId, crownC, crownR, part, hScale } = card;
  const { clumpC = lobeC, clumpR = lobeR } = card;
  const facing = card.normal.clone().normalize();
  const a = new Vector3().crossVectors(Math.abs(facing.y) < 0.95 ? UP : X_AXIS, facing).normalize();
  const b = new Vector3().crossVectors(facing, a).normalize();
  const right = a.clone().multiplyScalar(Math.cos(yaw)).addScaledVector(b, Math.sin(yaw));
  const top = b.clone().multiplyScalar(Math.cos(yaw)).addScaledVector(a, -Math.sin(yaw));
  const colour = card.rand();
  const spare = card.rand();
  const phase = card.rand();
  const first = builder.count;
  for (const [u, v] of CORNERS) {
    const position = center
      .clone()
      .addScaledVector(right, (u - 0.5) * size)
      .addScaledVector(top, (v - 0.5) * size);
    const inClump = position.clone().sub(clumpC).divideScalar(clumpR);
    const inCrown = position.clone().sub(crownC).divide(crownR);
    const exposure = Math.min(
      1,
      0.5 * Math.min(1, inClump.length()) +
        0.4 * Math.min(1, inCrown.length()) +
        0.25 * Math.max(0, inCrown.y),
    );
    const normal = inClump
      .normalize()
      .multiplyScalar(0.5)
      .addScaledVector(inCrown.normalize(), 0.4)
      .addScaledVector(facing, 0.2)
      .normalize();
    const toLobe = lobeC.clone().sub(position);
    builder.vertex(
      position,
      normal,
      u,
      v,
      [Math.max(0, position.y / hScale), card.flexFn(position), 1, phase],
      [part, 0.2 + 0.8 * exposure * exposure, colour, spare],
      [toLobe.x, toLobe.y, toLobe.z, lobeId],
    );
  }
  builder.quad(first, first + 1, first + 2, first + 3);
}

/** Single cards all over a lobe, most of them near its skin. */
export function lobeCards(
  lobe: Lobe,
  lobeId: number,
  { count, size, flatten, ...crown }: CardScatter & { count: number },
): LeafCard[] {
  const { rand } = crown;
  const lobeC = new Vector3(lobe[0], lobe[1], lobe[2]);
  const lobeR = lobe[3];
  return Array.from({ length: count }, () => {
    const direction = pointInBall(rand, -0.75);
    const rho = direction.length() || 1;
    direction.divideScalar(rho);
    const reach = 0.85 * (0.45 + 0.55 * Math.sqrt(rho)) * lobeR;
    const center = flattened(direction, flatten).multiplyScalar(reach).add(lobeC);
    const normal = center
      .clone()
      .sub(lobeC)
      .normalize()
      .lerp(UP, 0.35 + 0.35 * rand())
      .normalize();
    const cardSize = size * (0.8 + 0.45 * rand());
    return { ...crown, center, normal, size: cardSize, yaw: 6.283 * rand(), lobeC, lobeR, lobeId };
  });
}

/** Cards in tufts, as at the ends of twigs; the tips say where a twig should lead. */
export function clumpCards(
  lobe: Lobe,
  lobeId: number,
  {
    clumps,
    clumpR,
    cardsPer,
    size,
    flatten,
    ...crown
  }: CardScatter & { clumps: number; clumpR: number; cardsPer: number },
): { cards: LeafCard[]; tips: ClumpTip[] } {
  const { rand } = crown;
  const lobeC = new Vector3(lobe[0], lobe[1], lobe[2]);
  const lobeR = lobe[3];
  const cards: LeafCard[] = [];
  const tips: ClumpTip[] = [];
  for (let k = 0; k < clumps; k++) {
    const direction = pointInBall(rand, -0.55);
    direction.divideScalar(direction.length() || 1);
    const reach = 0.75 * (0.35 + 0.65 * Math.sqrt(rand())) * lobeR;
    const clumpC = flattened(direction, flatten).multiplyScalar(reach).add(lobeC);
    const radius = clumpR * (0.65 + 0.7 * rand());
    const outward = clumpC.clone().sub(lobeC).normalize();
    tips.push({ center: clumpC, radius });
    for (let n = 0; n < cardsPer; n++) {
      const normal = new Vector3(2 * rand() - 1, 2 * rand() - 1, 2 * rand() - 1)
        .normalize()
        .addScaledVector(outward, 0.9)
        .addScaledVector(UP, 0.55)
        .normalize();
      const center = clumpC.clone().addScaledVector(normal, radius * (0.1 + 0.3 * rand()));
      const shift = new Vector3(rand() - 0.5, 0.6 * (rand() - 0.5), rand() - 0.5);
      center.addScaledVector(shift, 0.5 * radius);
      const cardSize = ((size * radius) / clumpR) * (0.8 + 0.4 * rand());
      const yaw = 6.283 * rand();
      cards.push({
        ...crown,
        center,
        normal,
        size: cardSize,
        yaw,
        lobeC,
        lobeR,
        lobeId,
        clumpC,
        clumpR: radius,
      });
    }
  }
  return { cards, tips };
}

/** Farthest from the point first. A card draws its random numbers as it is added, so the order is part of the plant. */
export function addCardsBackToFront(builder: PlantMeshBuilder, cards: readonly LeafCard[], point: Vector3) {
  const sorted = cards.toSorted(
    (a, b) => b.center.distanceToSquared(point) - a.center.distanceToSquared(point),
  );
  for (const card of sorted) addLeafCard(builder, card);
}

/** A point drawn evenly from the unit ball, above `lowest`. */
function pointInBall(rand: () => number, lowest: number): Vector3 {
  const point = new Vector3();
  do point.set(2 * rand() - 1, 2 * rand() - 1, 2 * rand() - 1);
  while (point.lengthSq() > 1 || point.y < lowest);
  return point;
}

function flattened({ x, y, z }: Vector3, flatten: number): Vector3 {
  return new Vector3(x, flatten * y, z);
}
