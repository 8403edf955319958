import { PerspectiveCamera, Vector3 } from 'three';
import { Colliders } from '../terrain/Colliders.ts';
import { PlayerController, type PlayerControllerOptions } from './PlayerController.ts';

const STEP = 1 / 60;

type Ground = PlayerControllerOptions['terrain']['heightAt'];

interface TestPlayerOptions {
  ground: Ground;
  colliders?: Colliders;
  /** Height of the water after `time` seconds. */
  water?: (time: number) => number;
}

/** A player on a fake ground, in water that moves as told, with the keys in a test's hands. */
export function createTestPlayer({ ground, colliders = new Colliders(), water }: TestPlayerOptions) {
  const keys = new Set<string>();
  const hits = new Set<string>();
  const look = { x: 0, y: 0 };
  const sounds: string[] = [];
  const hear = (name: string) => (value?: string | number) => {
    sounds.push(value === undefined ? name : `${name} ${value}`);
  };
  const query = { cpu: new Float32Array(8), cpuValid: !!water, allocate: () => 1, setPoint() {} };
  const camera = new PerspectiveCamera();
  const player = new PlayerController({
    camera,
    input: {
      down: code => keys.has(code),
      hit: code => hits.has(code),
      take: code => hits.delete(code),
      consumeLook: () => look,
      consumeWheel: () => 0,
    },
    terrain: { heightAt: ground },
    colliders,
    query,
    audio: {
      footstep: hear('footstep'),
      swimStroke: hear('swimStroke'),
      splash: hear('splash'),
      engineStart: hear('engineStart'),
      engineStop: hear('engineStop'),
      submerge: hear('submerge'),
      emerge: hear('emerge'),
    },
  });
  let time = 0;

  return {
    player,
    camera,
    sounds,
    query,
    /** Puts the player somewhere, looking along +x. */
    place(x: number, y: number, z: number) {
      player.position.set(x, y, z);
      player.velocity.set(0, 0, 0);
      player.yaw = -Math.PI / 2;
      player.pitch = 0;
      player._camY = null;
    },
    /** Presses keys, as "KeyW Space", and holds them for so many seconds; `each` looks at every frame. */
    hold(codes: string, seconds: number, each?: (height: number) => void) {
      keys.clear();
      for (const code of codes.split(' ').filter(Boolean)) {
        keys.add(code);
        hits.add(code);
      }
      for (let frame = Math.round(seconds / STEP); frame > 0; frame--) {
        query.cpu[4] = water?.(time) ?? 0;
        player.update(STEP);
        hits.clear();
        time += STEP;
        each?.(camera.position.y);
      }
    },
  };
}

/** The harshest jolt that the eyes get: how much their vertical speed (m/s) changes from frame to frame. */
export function joltMeter() {
  const meter = { worst: 0, see };
  let height: number | undefined;
  let speed: number | undefined;
  function see(y: number) {
    const next = height === undefined ? undefined : (y - height) / STEP;
    if (speed !== undefined && next !== undefined) {
      meter.worst = Math.max(meter.worst, Math.abs(next - speed));
    }
    height = y;
    speed = next;
  }
  return meter;
}

export function addBox(
  colliders: Colliders,
  [x0, x1]: readonly [number, number],
  [y0, y1]: readonly [number, number],
  [z0, z1]: readonly [number, number],
  options: Parameters<Colliders['addBox']>[3],
) {
  colliders.addBox(
    new Vector3((x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2),
    new Vector3((x1 - x0) / 2, (y1 - y0) / 2, (z1 - z0) / 2),
    0,
    options,
  );
}
