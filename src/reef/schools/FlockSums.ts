import type { Vector3 } from 'three';
import type { SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';

/** In larger groups a fish keeps company with every seventh of the others, in turns. It keeps off them all. */
const ALL_PAIRS = 60;
const STRIDE = 7;
/** Each fish keeps off the others by up to this share more or less than usual, now closer and now farther. */
const ROOM_SWAY = 0.5;
/** How fast that changes (radians per second): some fish take twice as long as others. */
const SWAY_PACE = 0.12;
/** Numbers per fish: push away from others, their velocities, and the way to them. */
const PER_FISH = 9;

/** How the fish of one group see their neighbours; each group fills it anew. */
export class FlockSums {
  private readonly _sums: Float32Array;
  private readonly _neighbors: Uint16Array;
  /** How far each keeps off the others (m). */
  private readonly _rooms: Float32Array;
  private _isEmpty = true;

  constructor(largest: number) {
    this._sums = new Float32Array(PER_FISH * largest);
    this._neighbors = new Uint16Array(largest);
    this._rooms = new Float32Array(largest);
  }

  gather({ fish, frame, time }: SchoolSea, { species, count, offset }: SchoolGroup) {
    const { pos, vel, seed } = fish;
    const { sep, nbr, wSep, wAli, wCoh, length } = species;
    this._isEmpty = count < 2 || (wSep <= 0 && wAli <= 0 && wCoh <= 0);
    if (this._isEmpty) return;
    const { _sums: sums, _neighbors: neighbors, _rooms: rooms } = this;
    sums.fill(0, 0, PER_FISH * count);
    neighbors.fill(0, 0, count);
    const sight = (nbr * length[1]) ** 2;
    const usual = sep * length[1];
    const nearest = ((1 + ROOM_SWAY) * usual) ** 2;
    for (let i = 0; i < count; i++) {
      const own = seed[offset + i];
      rooms[i] = usual * (1 + ROOM_SWAY * Math.sin(SWAY_PACE * (1 + own) * time + 100 * own));
    }
    const stride = count > ALL_PAIRS ? STRIDE : 1;
    const first = 1 + (frame % stride);
    const end = 3 * (offset + count);
    for (let i = 0; i < count; i++) {
      const a = 3 * (offset + i);
      const x = pos[a];
      const y = pos[a + 1];
      const z = pos[a + 2];
      const own = PER_FISH * i;
      for (let b = a + 3, j = i + 1; b < end; b += 3, j++) {
        const dx = pos[b] - x;
        const dy = pos[b + 1] - y;
        const dz = pos[b + 2] - z;
        const square = dx * dx + dy * dy + dz * dz;
        if (square >= nearest) continue;
        const distance = Math.sqrt(square) + 1e-4;
        const room = 0.5 * (rooms[i] + rooms[j]);
        if (distance >= room) continue;
        const push = (room - distance) / (room * distance);
        const other = 3 * (b - 3 * offset);
        sums[own] -= push * dx;
        sums[own + 1] -= push * dy;
        sums[own + 2] -= push * dz;
        sums[other] += push * dx;
        sums[other + 1] += push * dy;
        sums[other + 2] += push * dz;
      }
      for (let j = i + first; j < count; j += stride) {
        const b = 3 * (offset + j);
        const dx = pos[b] - x;
        const dy = pos[b + 1] - y;
        const dz = pos[b + 2] - z;
        if (dx * dx + dy * dy + dz * dz > sight) continue;
        const other = PER_FISH * j;
        neighbors[i]++;
        neighbors[j]++;
        sums[own + 3] += vel[b];
        sums[own + 4] += vel[b + 1];
        sums[own + 5] += vel[b + 2];
        sums[other + 3] += vel[a];
        sums[other + 4] += vel[a + 1];
        sums[other + 5] += vel[a + 2];
        sums[own + 6] += dx;
        sums[own + 7] += dy;
        sums[own + 8] += dz;
        sums[other + 6] -= dx;
        sums[other + 7] -= dy;
        sums[other + 8] -= dz;
      }
    }
  }

  /** Sets the force that its neighbours put on the fish `i` of the group. */
  force({ vel }: SchoolFish, { species, offset }: SchoolGroup, i: number, out: Vector3) {
    out.set(0, 0, 0);
    if (this._isEmpty) return;
    const { _sums: sums, _neighbors: neighbors } = this;
    const { wSep, wAli, wCoh } = species;
    const at = PER_FISH * i;
    const v = 3 * (offset + i);
    out.set(sums[at], sums[at + 1], sums[at + 2]).multiplyScalar(wSep);
    const n = neighbors[i];
    if (n === 0) return;
    out.x += (sums[at + 3] / n - vel[v]) * wAli + (sums[at + 6] / n) * wCoh;
    out.y += (sums[at + 4] / n - vel[v + 1]) * wAli + (sums[at + 7] / n) * wCoh;
    out.z += (sums[at + 5] / n - vel[v + 2]) * wAli + (sums[at + 8] / n) * wCoh;
  }
}
