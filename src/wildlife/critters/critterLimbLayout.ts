import { CritterKind } from './CritterKind.ts';

const { PI, abs } = Math;

export const LIMB_COUNT = 12;
/** Numbers that a limb's root, azimuth, three lengths and radius take. */
export const LIMB_FLOATS = 8;

/** When each leg steps: every leg moves against its neighbours and against the leg across. */
export const critterGaitPhases: readonly number[] = [0, PI, 0, PI, PI, 0, PI, 0];

/** Azimuths of the left legs from front to back, measured from +x toward +z. */
const LEG_AZIMUTHS = [0.62, 0.2, -0.18, -0.6];

interface Limb {
  root: readonly [x: number, y: number, z: number];
  azimuth: number;
  lengths: readonly [number, number, number];
  radius: number;
}

/** The same limb on the right side. */
function mirrored(limb: Limb, changes: Partial<Limb> = {}): Limb {
  const [x, y, z] = limb.root;
  return { ...limb, root: [-x, y, z], azimuth: PI - limb.azimuth, ...changes };
}

const ghostLegs: readonly Limb[] = LEG_AZIMUTHS.map((azimuth, k) => ({
  root: [0.44, 0.06, 0.2 - 0.14 * k],
  azimuth,
  lengths: [0.58 - 0.02 * k, 0.28, 0.55 - 0.05 * abs(k - 1.5)],
  radius: 0.045,
}));
const ghostClaw: Limb = { root: [0.22, 0.05, 0.38], azimuth: 1.25, lengths: [0.3, 0.22, 0.34], radius: 0.07 };
const ghostEye: Limb = { root: [0.36, 0.17, 0.4], azimuth: 1.35, lengths: [0.2, 0.18, 0], radius: 0.05 };

/** The hind legs hold the shell from inside, unseen. */
const hermitLegs: readonly Limb[] = ghostLegs.map((leg, k) => ({
  ...leg,
  lengths: k < 2 ? [0.36, 0.22, 0.34] : [0, 0, 0],
  radius: 0.06,
}));
const hermitClaw: Limb = {
  root: [0.14, 0.12, 0.62],
  azimuth: 1.35,
  lengths: [0.18, 0.14, 0.34],
  radius: 0.1,
};
const hermitEye: Limb = { root: [0.08, 0.3, 0.66], azimuth: 1.45, lengths: [0.18, 0.1, 0], radius: 0.035 };

const layouts: Readonly<Record<CritterKind, readonly Limb[]>> = {
  [CritterKind.GHOST]: [
    ...ghostLegs,
    ...ghostLegs.map(leg => mirrored(leg)),
    ghostClaw,
    mirrored(ghostClaw, { lengths: [0.26, 0.18, 0.27], radius: 0.055 }),
    ghostEye,
    mirrored(ghostEye),
  ],
  [CritterKind.HERMIT]: [
    ...hermitLegs.map(({ root: [x, y, z], ...leg }): Limb => ({ ...leg, root: [x, y, z + 0.32] })),
    ...hermitLegs.map(leg => mirrored(leg)),
    hermitClaw,
    mirrored(hermitClaw, { root: [-0.14, 0.12, 0.6], lengths: [0.14, 0.1, 0.2], radius: 0.065 }),
    hermitEye,
    mirrored(hermitEye),
  ],
  [CritterKind.BURROW]: [],
};

/**
 * Root, azimuth, lengths and radius of the twelve limbs: left legs from front to back, right legs, left and right
 * claw, left and right eyestalk. A burrow has none.
 */
export function critterLimbLayout(kind: CritterKind): Float32Array {
  const layout = new Float32Array(LIMB_COUNT * LIMB_FLOATS);
  layouts[kind].forEach(({ root, azimuth, lengths, radius }, i) => {
    layout.set([...root, azimuth, ...lengths, radius], i * LIMB_FLOATS);
  });
  return layout;
}
