import { Vector2, Vector3, Vector4 } from 'three';
import { UniformBlock } from '../../gpu/UniformBlock.ts';

/** What a step of the simulation reads. */
function createStepParams() {
  return new UniformBlock(
    'WakeKernel',
    {
      /** First cell of the window, now and at the last step. */
      origin: ['vec2f', new Vector2()],
      prev: ['vec2f', new Vector2()],
      /** Middle of the window in metres. */
      center: ['vec2f', new Vector2()],
      boatPos: ['vec2f', new Vector2()],
      /** Cosine and sine of her heading. */
      boatRot: ['vec2f', new Vector2(1, 0)],
      /** Changes of the height beside the hull (m): smaller ones are dropped, larger ones kept. */
      dead: ['vec2f', new Vector2(0.03, 0.08)],
      /** How much deeper she lies than at rest: everywhere, per metre to port and per metre forward. */
      trim: ['vec3f', new Vector3()],
      /** 1 when the water starts from rest. */
      reset: ['f32', 1],
      /** Where the map of piles lies: x, z, width, depth. */
      pileBox: ['vec4f', new Vector4(0, 0, 1, 1)],
      dt: ['f32', 1 / 60],
      /** How much of the wake shows, from 0 to 1. */
      amount: ['f32', 0],
      /** Gain of the hull's pressure. */
      source: ['f32', 1],
      /** Strength of the propeller's wash, and its half-width at the transom. */
      wash: ['f32', 0],
      bow: ['f32', 0],
      speed: ['f32', 0],
      washW: ['f32', 0.6],
      boil: ['f32', 1.2],
      /** Viscosity of calm water, which stands for its small eddies (m²/s). */
      visc: ['f32', 0.006],
      /** Pressure on a bottom that rises toward the bow, in metres of water for a slope of 1. */
      dyn: ['f32', 0],
      /** The hollow behind the transom: its length, and its share of the draught. */
      hollow: ['f32', 1],
      hollowK: ['f32', 0],
      amplitude: ['f32', 1],
      foamGain: ['f32', 0.35],
      aerGain: ['f32', 1],
      aerOut: ['f32', 0.3],
      /** How fast the mean height beside the hull follows, as a share a step. */
      nearRate: ['f32', 1],
    },
    { label: 'wake kernel params' },
  );
}

export type WakeStepParams = ReturnType<typeof createStepParams>;

/** The block of the simulation and the smaller one of those who read the wake; they share the values of both. */
export function createWakeParams() {
  const step = createStepParams();
  const readers = new UniformBlock(
    'WakeParams',
    {
      center: 'vec2f',
      boatPos: 'vec2f',
      boatRot: 'vec2f',
      dead: 'vec2f',
      amount: 'f32',
      amplitude: 'f32',
      aerOut: 'f32',
    },
    { label: 'wake params' },
  );
  const { center, boatPos, boatRot, dead, amount, amplitude, aerOut } = step.fields;
  Object.assign(readers.fields, { center, boatPos, boatRot, dead, amount, amplitude, aerOut });
  return { step, readers };
}
