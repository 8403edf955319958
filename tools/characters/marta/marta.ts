/*
 * Gathers the parts of the figure into the plan that is exported. Landmarks, hands, eyes and teeth
 * are made here from the same build as the clothes, hair and face, which keeps them fitting each
 * other.
 */
import { eyes } from '../anatomy/eyes.ts';
import { hands } from '../anatomy/hands.ts';
import { landmarksOf } from '../anatomy/landmarks.ts';
import { headFrame } from '../anatomy/Physique.ts';
import { teeth } from '../anatomy/teeth.ts';
import type { FigurePlan } from '../kit/Part.ts';
import { apron, pocketed } from './apron.ts';
import { FEATURES, PHYSIQUE } from './build.ts';
import { leatherBoots, stripedSweater } from './clothes.ts';
import { brows, COMPLEXION, face } from './face.ts';
import { hair } from './hair.ts';
import { looseHair } from './looseHair.ts';
import { trousers } from './trousers.ts';

/**
 * Eyes and teeth share this frame. Face and hair derive theirs from the same physique, so all of
 * them move together with the head.
 */
const head = headFrame(PHYSIQUE);

/** Marta, the chandler: a lively woman with her hair tied up. */
export default {
  name: 'marta',
  landmarks: landmarksOf(PHYSIQUE, FEATURES),
  eyeRadius: 0.01 * FEATURES.eyeRadius * PHYSIQUE.head.scale,
  mapSize: 2048,
  parts: [
    hair,
    face,
    apron,
    pocketed,
    stripedSweater,
    trousers,
    ...hands({ physique: PHYSIQUE, complexion: COMPLEXION, arm: 8.5, triangles: 1450, detail: 1.3 }),
    leatherBoots,
    looseHair,
    brows,
    ...eyes(FEATURES, head, [0.36, 0.24, 0.12]),
    teeth(FEATURES, head),
  ],
} satisfies FigurePlan;
