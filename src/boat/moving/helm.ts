/*
 * Assembles the wheel and the throttle lever from simple shapes, each merged into one geometry
 * whose origin is the point it turns about. Neighbouring shapes are sunk a little into each other,
 * so that no gaps show at the joints.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { alignYMatrix, composeMatrix, mergeParts, preparePart } from '../../render/parts/partKit.ts';
import { cylinderPart, lathePart, rodBetween, spherePart, torusPart } from '../../render/parts/partShapes.ts';
import { FINISH } from '../boatParts.ts';
import { PATTERN } from '../partPatterns.ts';

const VARNISHED = { color: 0xe8b898, rough: 0.3 } as const;

/**
 * Pairs of radius and height along the handle; starting and ending at radius 0 closes both ends.
 */
const HANDLE = [
  [0, 0],
  [0.011, 0],
  [0.013, 0.02],
  [0.017, 0.045],
  [0.012, 0.06],
  [0.01, 0.07],
  [0.015, 0.078],
  [0, 0.086],
] as const;

const HUB = [
  [0, -0.03],
  [0.05, -0.03],
  [0.058, -0.012],
  [0.058, 0.012],
  [0.05, 0.028],
  [0, 0.03],
] as const;

/** The wheel about its centre; it turns about z, and −z looks at the helmsman. */
export function buildWheel(): BufferGeometry {
  const spokes = Array.from({ length: 6 }, (_, k) => {
    const angle = (k * Math.PI) / 3 + Math.PI / 6;
    const out = new Vector3(Math.cos(angle), Math.sin(angle), 0);
    // Places a part at `radius` with its y axis pointing outward. A spoke is 0.15 long about
    // 0.125, so it runs from 0.05, inside the hub's 0.058, to the rim's centre line at 0.2. `out`
    // is cloned because `multiplyScalar` changes the vector itself.
    const at = (radius: number) => alignYMatrix(out.clone().multiplyScalar(radius), out);
    return [
      preparePart(cylinderPart(0.009, 0.013, 0.15, 8), { ...VARNISHED, matrix: at(0.125) }),
      preparePart(lathePart(HANDLE, 8), { ...VARNISHED, matrix: at(0.195) }),
    ];
  });
  // Half a sphere with its dome turned from +y to −z; placed at −0.028, its open base hides just
  // behind the hub's face at −0.03.
  const cap = spherePart(0.032, 16, 6, 0, 2 * Math.PI, 0, Math.PI / 2).rotateX(-Math.PI / 2);
  return mergeParts([
    preparePart(torusPart(0.2, 0.017, 8, 40), VARNISHED),
    ...spokes.flat(),
    preparePart(lathePart(HUB, 20).rotateX(Math.PI / 2), VARNISHED),
    preparePart(cap, { ...FINISH.brass, pattern: PATTERN.wood.painted, matrix: composeMatrix(0, 0, -0.028) }),
  ]);
}

/** The throttle lever about its pivot; it tilts about x. */
export function buildThrottle(): BufferGeometry {
  const { stainless, black } = FINISH;
  // Scaled before it is moved, or the stretch would also raise the knob's centre from 0.165 to
  // about 0.19.
  const knob = spherePart(0.022, 14, 10).scale(1, 1.15, 1).translate(0, 0.165, 0.016);
  return mergeParts([
    preparePart(rodBetween([0, -0.01, 0], [0, 0.15, 0.015], 0.008, 8), stainless),
    preparePart(knob, black),
    preparePart(cylinderPart(0.02, 0.02, 0.05, 12).rotateZ(Math.PI / 2), stainless),
  ]);
}
