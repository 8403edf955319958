/*
 * Turns a house spec into the measures and finishes that its builders share. The constructor fills
 * in defaults, samples the ground and works upwards from it to floor, wall top and roof, each step
 * resting on the one before. Builders then read these fields and ask for a finish for each part.
 * Every finish call takes one number from the context's random stream, so adding or moving such a
 * call changes the draws that follow.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, type Rgb } from '../../render/kit/propColors.ts';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import type { HouseSpec } from './HouseSpec.ts';
import { type HouseFrame, houseFrame } from './houseFrame.ts';
import { type Finish, type OpeningStyle, trimWood } from './OpeningStyle.ts';
import { planRoof, type RoofPlan } from './RoofPlan.ts';

const DEFAULTS = {
  stories: 1,
  clearance: 0.55,
  foundation: 'posts',
  plaster: hexColor(0xe6dfcf),
  stoneStyle: 1,
  curtain: hexColor(0xd8c8a8),
  siding: 1,
  paint: 0.7,
  weather: 0.6,
  shutters: 'louver',
  litChance: 0.6,
  closedChance: 0.12,
  winW: 0.86,
  winH: 1.2,
  doorX: 0,
  roof: 'gable',
  roofColor: hexColor(0xa5452f),
  rust: 0.4,
  thatchAge: 0.4,
  porchPitch: 0.26,
} as const satisfies Partial<HouseSpec>;

/**
 * Fields with a default are no longer optional here, so builders can read them without a fallback.
 */
type CompleteSpec = HouseSpec & Required<Pick<HouseSpec, keyof typeof DEFAULTS>>;

const WHITE: Rgb = [1, 1, 1];

/** A house under construction: what its builders measure by, and how its parts are finished. */
export class House {
  readonly spec: CompleteSpec;
  readonly kit: MeshKit;
  readonly rand: RandomStream;
  readonly frame: HouseFrame;
  readonly style: OpeningStyle;
  /** The lowest ground below the house, its porch and its annex. */
  readonly lowestGround: number;
  readonly floor: number;
  readonly storyHeight: number;
  readonly wallTop: number;
  readonly roof: RoofPlan;
  /** Rises with a porch roof that stands higher. */
  roofTop: number;

  constructor(
    readonly ctx: VillageBuildContext,
    spec: HouseSpec,
  ) {
    // The given spec wins over the defaults. A key that is present but undefined wins too, so
    // unset fields have to be left out.
    this.spec = { ...DEFAULTS, ...spec };
    this.kit = ctx.B;
    this.rand = ctx.rand;
    this.frame = houseFrame(ctx, spec);
    this.style = openingStyle(this.spec);

    // Needs the spec and the frame set above: it reads the depths of porch and annex and asks the
    // frame for heights.
    const grounds = this._sampleGround();
    this.lowestGround = Math.min(...grounds);
    // A given floorY ignores the ground. Otherwise a highest sample of 1.2 and the default
    // clearance put the floor at 1.75, and two storeys of 2.75 then put the wall top at 7.25.
    this.floor = spec.floorY ?? Math.max(...grounds) + this.spec.clearance;
    this.storyHeight = spec.storyH ?? (this.spec.stories === 2 ? 2.75 : 2.95);
    this.wallTop = this.floor + this.spec.stories * this.storyHeight;
    this.roof = planRoof(this.spec, this.wallTop);
    this.roofTop = this.roof.ridgeY + 0.2;
  }

  get porchDepth(): number {
    return this.spec.porch?.depth ?? 0;
  }

  get annexDepth(): number {
    return this.spec.annex ? (this.spec.annex.d ?? 2.2) : 0;
  }

  wallFinish(): Finish {
    const { wall, siding, paint, weather } = this.spec;
    return { tint: wall, data: woodData(this.rand.next(), weather, paint, siding) };
  }

  /** Gables wear the other siding than the walls below them. */
  gableFinish(): Finish {
    const { wall, siding, paint, weather } = this.spec;
    const pattern = siding === WOOD.lap ? WOOD.batten : WOOD.lap;
    return { tint: wall, data: woodData(this.rand.next(), weather, paint, pattern) };
  }

  trimFinish(): Finish {
    return trimWood(this.rand, this.style);
  }

  rimFinish(): Finish {
    const { trim, weather, rimRaw } = this.spec;
    const data = woodData(this.rand.next(), weather, rimRaw ? 0 : this.style.trimPaint);
    return { tint: rimRaw ? WHITE : trim, data };
  }

  /** `aged` is how much older than the slopes a part looks: ridges and rolls weather first. */
  roofFinish(aged = 0): Finish {
    const { thatchAge, roofColor, rust, galv } = this.spec;
    // Drawn before the branch, so thatch and metal use up one number alike.
    const seed = this.rand.next();
    if (this.roof.thatch) return { tint: WHITE, data: [seed, thatchAge + aged, 0, 0] };
    return { tint: roofColor, data: [seed, rust + aged, galv ? 1 : 0, 0] };
  }

  private _sampleGround(): number[] {
    const { w, d } = this.spec;
    // Five by seven samples run from the annex's back wall to the porch's front edge. With d 6, a
    // porch of 2 and an annex of 2.2, z goes from −5.2 to 5 in steps of 1.7.
    const length = d + this.porchDepth + this.annexDepth;
    const grounds: number[] = [];
    for (let i = 0; i <= 4; i++) {
      for (let j = 0; j <= 6; j++) {
        grounds.push(this.frame.gAt(-w / 2 + (i * w) / 4, -d / 2 - this.annexDepth + (j * length) / 6));
      }
    }
    return grounds;
  }
}

function openingStyle(spec: CompleteSpec): OpeningStyle {
  const { trim, accent, curtain, paint, weather, shutters, litChance, porchPaint } = spec;
  return {
    trim,
    accent,
    curtain,
    paint,
    trimPaint: Math.min(1, paint + 0.16),
    weather,
    shutters,
    doorGlass: spec.doorGlass ?? false,
    litChance,
    stepTint: porchPaint,
    stepPaint: porchPaint ? 0.5 : 0,
  };
}
