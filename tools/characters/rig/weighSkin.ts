/*
 * Works out, for each vertex of the figure, which four joints carry it and how strongly.
 * `weighSkin` walks through the vertices and lets `SkinWeigher` choose a rule by the name of the
 * vertex's part: face, hand, leg or body. Each rule splits a share of 1 among joints and reports
 * it through the `weigh` callback, which adds it up per joint. The four largest sums are then
 * scaled to bytes. The rules nest their shares, each joint taking from what the ones before it
 * have left, so that nothing is counted twice.
 */
import { Vector3 } from 'three';
import { clamp, smoothstep } from '../../../src/math/numbers.ts';
import type { Figure, Side } from '../Figure.ts';
import { browOf, type Joint, type JointName, landmarkOf } from './joints.ts';

/** What moves with the skull alone; of the teeth one only sees the upper row. */
const ON_THE_SKULL = /^(hat|hair|teeth)/;
/**
 * Only the start of a part's name counts, and `weigh` tests these patterns in turn; a name that
 * fits none is treated as body.
 */
const ON_THE_FACE = /^(head|brow|beard)/;
const HANDS = /^hand/;
const BOOTS = /^boot/;
const HANGING = /^apron/;

/**
 * May be called several times for one joint: the weights add up.
 */
type Weigh = (name: JointName, weight: number) => void;

export interface SkinWeights {
  /** Four joints a vertex, by their place in the list, and their shares of 255. */
  joints: Uint8Array;
  /**
   * The four shares of a vertex add up to exactly 255, and an unused slot has joint 0 with share
   * 0.
   */
  weights: Uint8Array;
}

/** Tells by which joints each vertex is carried. */
export function weighSkin(figure: Figure, joints: readonly Joint[]): SkinWeights {
  const { positions, normals, parts, partNames } = figure;
  const count = positions.length / 3;
  // The numbers written to the result are positions in this list, so the skeleton must keep the
  // same order. They are stored in bytes, which allows for 256 joints at most.
  const places = new Map(joints.map(({ name }, i) => [name, i]));
  const weigher = new SkinWeigher(figure);
  const result = { joints: new Uint8Array(4 * count), weights: new Uint8Array(4 * count) };
  // Reused for each vertex, so the weigher's methods clone it before they calculate with it.
  const point = new Vector3();
  const sums = new Float32Array(joints.length);
  const weigh: Weigh = (name, weight) => {
    // Differences of shares can fall below zero, which counts as nothing here. A name absent from
    // the list adds to joint 0, the hips in the list of `jointsOf`.
    sums[places.get(name) ?? 0] += Math.max(weight, 0);
  };
  for (let v = 0; v < count; v++) {
    sums.fill(0);
    weigher.weigh(point.fromArray(positions, 3 * v), partNames[parts[v]], normals[3 * v + 1], weigh);
    // Sorts joint numbers, not sums; equal sums keep the order of the list. There must be at least
    // four joints to fill the slots.
    const strongest = [...sums.keys()].sort((a, b) => sums[b] - sums[a]).slice(0, 4);
    // Dividing by the sum of these four spreads what the dropped joints held over the ones that
    // stay.
    const total = strongest.reduce((sum, j) => sum + sums[j], 0);
    let left = 255;
    // The weakest first, so that the strongest takes what rounding has left.
    for (let k = 3; k >= 0; k--) {
      // Sums of 0.5, 0.25, 0.25 and 0 give 0, 64 and 64 from the back, and the strongest gets the
      // remaining 127.
      const weight = k > 0 ? Math.round((255 * sums[strongest[k]]) / total) : left;
      left -= weight;
      result.joints[4 * v + k] = weight > 0 ? strongest[k] : 0;
      result.weights[4 * v + k] = weight;
    }
  }
  return result;
}

/** Hands the body over from joint to joint along each limb, smoothly, and alike for skin and the cloth over it. */
class SkinWeigher {
  private readonly _figure: Figure;
  /** A person's height, over that of a person of 1.75 m: all distances below are that person's. */
  private readonly _scale: number;

  constructor(figure: Figure) {
    this._figure = figure;
    // Eyes at 0.815 m give 0.5, which halves the distances. `_figure` must be set before, as `_at`
    // reads it.
    this._scale = this._at('eyeLeft').y / 1.63;
  }

  /** `rise` is how far the skin faces up, from −1 to 1. */
  weigh(p: Vector3, part: string, rise: number, weigh: Weigh) {
    // Left is where x is positive; a vertex exactly in the middle counts as right.
    const side = p.x > 0 ? 'Left' : 'Right';
    if (part.startsWith('eye')) weigh(`eye${side}`, 1);
    else if (ON_THE_SKULL.test(part)) weigh('head', 1);
    else if (ON_THE_FACE.test(part)) this._weighFace(p, part, rise, side, weigh);
    else if (HANDS.test(part)) this._weighHand(p, side, weigh);
    else if (BOOTS.test(part)) this._weighLeg(p, side, 1, weigh);
    else this._weighBody(p, part, side, weigh);
  }

  private _at(name: Parameters<typeof landmarkOf>[1]): Vector3 {
    return landmarkOf(this._figure, name);
  }

  /**
   * The neck takes its share first, then lid, brow and smile take theirs from what remains, and
   * the head keeps whatever is left after the jaw.
   */
  private _weighFace(p: Vector3, part: string, rise: number, side: Side, weigh: Weigh) {
    const r = this._figure.eyeRadius;
    const head = this._at('head');
    const jaw = this._at('jaw');
    const mouth = this._at('mouth');
    const corner = this._at(`mouth${side}`);
    const neck = part === 'head' ? smoothstep(head.y - 0.01, this._at('neck').y, p.y) : 0;

    // The lips part along their curve; toward the corners and in the beard the skin only stretches.
    const across = (p.x - mouth.x) / (corner.x - mouth.x);
    // The square makes a curve: halfway to the corner the line has covered a quarter of the
    // difference in height. The limit of 1.4 stops it from running on up or down the cheek.
    const line = mouth.y + (corner.y - mouth.y) * Math.min(across * across, 1.4);
    // Half the height of the blend between jaw and head: 0.03 eye radii at the middle of the lips,
    // 1.53 well past the corners.
    const soft = (part === 'beard' ? 0.25 : 0.03) * r + 1.5 * r * smoothstep(0.45, 1.35, across);
    // Fades the jaw out toward the back, so that skin behind the jaw joint stays with the skull.
    const front = smoothstep(jaw.z - 0.3 * r, jaw.z + 2.6 * r, p.z);
    // Closed lips touch: their insides tell which is which by facing each other.
    const height = p.y - 0.12 * r * rise;
    const jawShare = smoothstep(line + soft, line - soft, height) * front * (1 - neck);

    const eye = p.clone().sub(this._at(`eye${side}`));
    // A product, so one factor at zero is enough to free the skin from the lid. What remains is a
    // thin shell over the front of the eyeball, from its middle upward; the skin below the eye
    // stays still.
    const lid =
      part === 'head'
        ? smoothstep(1.55 * r, 1.26 * r, eye.length()) *
          smoothstep(-0.03 * r, 0.08 * r, eye.y) *
          smoothstep(1.12 * r, 0.8 * r, eye.y) *
          smoothstep(1.12 * r, 0.85 * r, Math.abs(eye.x)) *
          smoothstep(0, 0.25 * r, eye.z)
        : 0;
    // Falls off like a bell: 1 at the place itself, about 0.37 at `reach` and 0.02 at twice that.
    const near = (place: Vector3, reach: number) => Math.exp(-((p.distanceTo(place) / reach) ** 2));
    const smile = part === 'beard' ? 0.5 * near(corner, 1.2 * r) : near(corner, 1.2 * r);
    // The second factor keeps the brow off the lid: it is zero up to 0.9 eye radii above the eye's
    // centre.
    const brow = near(browOf(this._figure, side), 1.7 * r) * smoothstep(0.9 * r, 1.4 * r, eye.y);

    const rest = 1 - neck;
    const lidShare = rest * lid;
    // With no neck, a lid of 0.5, a brow of 0.4 and a smile of 1, the lid gets 0.5, the brow 0.2
    // and the smile 0.24, which leaves 0.06.
    const browShare = (rest - lidShare) * brow;
    const smileShare = (rest - lidShare - browShare) * 0.8 * smile;
    // The smile takes from the jaw in proportion too, or the two together could exceed the whole
    // at the corners of the mouth.
    const kept = 1 - smileShare;
    weigh('neck', neck);
    weigh(`lid${side}`, lidShare);
    weigh(`brow${side}`, browShare);
    weigh(`smile${side}`, smileShare);
    weigh('jaw', jawShare * kept);
    weigh('head', rest - lidShare - browShare - smileShare - jawShare * kept);
  }

  private _weighHand(p: Vector3, side: Side, weigh: Weigh) {
    const wrist = this._at(`wrist${side}`);
    const along = this._at(`middleBase${side}`).sub(wrist);
    const length = along.length();
    // Dividing by the squared length makes this a ratio: 0 at the wrist, 1 at the base of the
    // middle finger.
    const t = p.clone().sub(wrist).dot(along) / (length * length);
    const hand = smoothstep(-0.35, 0.12, t);
    weigh(`forearm${side}`, 1 - hand);

    const finger = this._nearestFinger(p, side);
    const base = this._at(`${finger}Base${side}`);
    const middle = this._at(`${finger}Middle${side}`);
    const tip = this._at(`${finger}Tip${side}`);
    const bone = middle.clone().sub(base);
    const soft = 0.007 * this._scale;
    // Multiplying by `hand`, and below by `first`, nests the shares, so the differences handed out
    // at the end cannot be negative.
    const first = smoothstep(-soft, soft, p.clone().sub(base).dot(bone.normalize())) * hand;
    const toTip = tip.sub(middle).normalize();
    const last = smoothstep(-0.7 * soft, 0.7 * soft, p.clone().sub(middle).dot(toTip)) * first;
    // The last three fingers share their joints, though each vertex is blended along the bones of
    // its own finger.
    const group = finger === 'thumb' || finger === 'index' ? finger : 'fingers';
    weigh(`hand${side}`, hand - first);
    weigh(`${group}${side}`, first - last);
    weigh(`${group}Tip${side}`, last);
  }

  private _nearestFinger(p: Vector3, side: Side) {
    const fingers = ['thumb', 'index', 'middle', 'ring', 'little'] as const;
    const distance = (finger: (typeof fingers)[number]) => {
      const [base, middle, tip] = (['Base', 'Middle', 'Tip'] as const).map(part =>
        this._at(`${finger}${part}${side}`),
      );
      return Math.min(distanceToBone(p, base, middle), distanceToBone(p, middle, tip));
    };
    // The strict comparison lets the earlier finger win a tie.
    return fingers.reduce((best, finger) => (distance(finger) < distance(best) ? finger : best));
  }

  /**
   * The arm takes its share first, then the collar. The trunk divides the rest from the neck
   * downward, and what reaches the end goes to hips and legs.
   */
  private _weighBody(p: Vector3, part: string, side: Side, weigh: Weigh) {
    const s = this._scale;
    const shoulder = this._at(`shoulder${side}`);
    const elbow = this._at(`elbow${side}`);
    const wrist = this._at(`wrist${side}`);
    const upper = elbow.clone().sub(shoulder).normalize();
    const lower = wrist.clone().sub(elbow).normalize();
    const aside = Math.abs(p.x);
    const reach = Math.abs(shoulder.x);

    // The waist may be nearer to a hanging arm than to the spine: only what surrounds the arm's bones follows it.
    const fromBones = Math.min(distanceToBone(p, shoulder, elbow), distanceToBone(p, elbow, wrist));
    // All three must hold: past the shoulder along the upper arm, far enough out from the middle,
    // and close to the bones. At scale 1 the last is full within 7 cm and gone at 11.5 cm.
    const arm =
      smoothstep(-0.055 * s, 0.065 * s, p.clone().sub(shoulder).dot(upper)) *
      smoothstep(reach - 0.06 * s, reach + 0.015 * s, aside) *
      smoothstep(0.115 * s, 0.07 * s, fromBones);
    const bend = upper.clone().add(lower).normalize();
    // Measured along the direction halfway between both bones, so the blend cuts through the elbow
    // evenly even if the arm is bent at rest.
    const forearm = smoothstep(-0.045 * s, 0.045 * s, p.clone().sub(elbow).dot(bend)) * arm;
    // A sleeve's end follows the hand by 60 percent at most; the forearm holds the rest.
    const hand = 0.6 * smoothstep(-0.04 * s, 0.02 * s, p.clone().sub(wrist).dot(lower)) * forearm;
    const chest = this._at('chest');
    const collar =
      0.8 *
      smoothstep(0.03 * s, reach - 0.03 * s, aside) *
      smoothstep(chest.y, shoulder.y - 0.04 * s, p.y) *
      (1 - arm);
    weigh(`hand${side}`, hand);
    weigh(`forearm${side}`, forearm - hand);
    weigh(`arm${side}`, arm - forearm);
    weigh(`collar${side}`, collar);

    const trunk = 1 - arm - collar;
    const neckPlace = this._at('neck');
    const neck = 0.8 * smoothstep(neckPlace.y, neckPlace.y + 0.07 * s, p.y) * trunk;
    const spine = this._at('spine');
    // Each ramp divides only what the joints above have left: from 0.06 m above the chest joint,
    // at scale 1, nothing remains for spine or legs.
    const chestShare = smoothstep(chest.y - 0.08 * s, chest.y + 0.06 * s, p.y) * (trunk - neck);
    const spineShare = smoothstep(spine.y - 0.06 * s, spine.y + 0.06 * s, p.y) * (trunk - neck - chestShare);
    weigh('neck', neck);
    weigh('chest', chestShare);
    weigh('spine', spineShare);
    this._weighLeg(p, side, trunk - neck - chestShare - spineShare, weigh, HANGING.test(part));
  }

  /** From the hips down; an apron hangs over both knees and swings with the thighs. */
  private _weighLeg(p: Vector3, side: Side, share: number, weigh: Weigh, hanging = false) {
    const s = this._scale;
    const thigh = this._at(`thigh${side}`);
    const knee = this._at(`knee${side}`);
    const ankle = this._at(`ankle${side}`);
    const leg = smoothstep(thigh.y + 0.04 * s, thigh.y - 0.14 * s, p.y) * share * (hanging ? 0.75 : 1);
    // Without a shin share the foot's is zero as well, so an apron is left to hips and thighs.
    const shin = hanging ? 0 : smoothstep(knee.y + 0.06 * s, knee.y - 0.06 * s, p.y) * leg;
    const foot = smoothstep(ankle.y + 0.06 * s, ankle.y - 0.02 * s, p.y) * shin;
    const width = (hanging ? 0.045 : 0.022) * s;
    // Exactly between the legs both get half, which avoids a tear there; beyond `width` only the
    // vertex's own leg counts.
    const own = smoothstep(-width, width, Math.abs(p.x));
    const other = side === 'Left' ? 'Right' : 'Left';
    weigh('hips', share - leg);
    for (const [of, part] of [
      [side, own],
      [other, 1 - own],
    ] as const) {
      weigh(`thigh${of}`, (leg - shin) * part);
      weigh(`shin${of}`, (shin - foot) * part);
      weigh(`foot${of}`, foot * part);
    }
  }
}

function distanceToBone(p: Vector3, from: Vector3, to: Vector3): number {
  const bone = to.clone().sub(from);
  // The limits keep the nearest point between the bone's ends. Both ends must differ, or this
  // divides by zero.
  const t = clamp(p.clone().sub(from).dot(bone) / bone.lengthSq(), 0, 1);
  return from.clone().addScaledVector(bone, t).distanceTo(p);
}
