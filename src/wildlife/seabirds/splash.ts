/*
 * Throws up a splash in layers: fast droplets, slower spray, lingering froth and, for strong
 * impacts, mist. The layers share one origin and one options object, so `spread` has to fill in
 * the options before the `burst` that uses them.
 */
import type { SprayParticles } from '../../shore/spray/SprayParticles.ts';
import type { SprayEmitOptions } from '../../shore/spray/SprayRequests.ts';
import { SprayKind } from '../../shore/spray/sprayKinds.ts';
import type { BirdBay } from './BirdBay.ts';

const { DROPLET, SPRAY, MIST } = SprayKind;

const from = { x: 0, y: 0, z: 0 };
const velocity = { x: 0, y: 0, z: 0 };
const look: SprayEmitOptions = { spread: 0, jitter: 0, life: 0 };

/** Water thrown up where a bird breaks the surface; a strength of 1 is a pelican's plunge. */
export function splash({ spray }: BirdBay, x: number, water: number, z: number, s: number) {
  if (!spray) return;
  from.x = x;
  from.y = water + 0.05;
  from.z = z;
  // Speed grows with the root of the strength, counts in proportion: at 0.25 the droplets rise
  // half as fast and number 28 instead of 110.
  const high = Math.sqrt(s);
  spread(1.6 + 1.5 * s, 0.12 + 0.3 * s, 1.3);
  burst(spray, 3.5 * high, Math.round(110 * s), 0.03 + 0.02 * s, DROPLET);
  spread(0.9 + s, 0.15 + 0.3 * s, 1.1);
  burst(spray, 2.2 * high, Math.round(35 * s), 0.08 + 0.1 * s, SPRAY);
  // The froth that stays.
  spread(0.5 + 0.6 * s, 0.1 + 0.4 * s, 3);
  // The 2 keeps some froth even where 18 * s rounds to 0.
  burst(spray, 0.2, Math.round(18 * s) + 2, 0.12 + 0.25 * s, SPRAY);
  if (s <= 0.5) return;
  spread(0.6, 0.5, 2.2);
  burst(spray, 0.8, 10, 0.35, MIST);
}

function spread(speed: number, jitter: number, life: number) {
  look.spread = speed;
  look.jitter = jitter;
  look.life = life;
}

function burst(
  spray: Pick<SprayParticles, 'emit'>,
  up: number,
  count: number,
  size: number,
  kind: SprayKind,
) {
  velocity.y = up;
  spray.emit(from, velocity, count, size, kind, look);
}
