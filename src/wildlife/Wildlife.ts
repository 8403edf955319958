import type { Camera, Scene } from 'three';
import { approach } from '../math/numbers.ts';
import type { PlayerController } from '../player/PlayerController.ts';
import type { SunShadowMaps } from '../render/shadows/SunShadowMaps.ts';
import { BirdBatch } from './birds/BirdBatch.ts';
import { ContactShadows } from './contactShadows/ContactShadows.ts';
import { Crabs, type CrabsOptions } from './crabs/Crabs.ts';
import { CritterBatch } from './critters/CritterBatch.ts';
import type { BirdBayOptions } from './seabirds/BirdBay.ts';
import { Seabirds } from './seabirds/Seabirds.ts';
import { Shorebirds } from './shorebirds/Shorebirds.ts';
import { SwashProbe, type SwashProbeOptions } from './shorebirds/SwashProbe.ts';
import { createWildlifeViewer, type WildlifeViewer } from './WildlifeViewer.ts';
import { WildlifeWaterSlots } from './WildlifeWaterSlots.ts';

type Homes = Omit<CrabsOptions, 'seed'> & Omit<BirdBayOptions, 'water' | 'seed'>;

export interface WildlifeOptions extends Homes, Partial<Pick<SwashProbeOptions, 'shore' | 'terrainGPU'>> {
  scene: Pick<Scene, 'add'>;
  query?: WildlifeWaterSlots['query'];
  csm?: SunShadowMaps;
}

type Walker = Pick<PlayerController, 'position' | 'mode'>;

/** A free camera looks from its eyes, not from its feet. */
const EYES = 1.6;
/** Higher over the ground it frightens nobody. */
const HIGH = 3;
/** Whoever comes faster is no worse (m/s). */
const FASTEST = 20;

/** The small animals of the island: their lives, and how they are drawn. */
export class Wildlife {
  readonly terrain: WildlifeOptions['terrain'];
  readonly birdBatch: BirdBatch;
  readonly critterBatch = new CritterBatch();
  /** Contact shadows of those who walk on the beach. */
  readonly blobs = new ContactShadows();
  readonly crabs: Crabs;
  readonly shorebirds: Shorebirds;
  readonly water: WildlifeWaterSlots;
  readonly birds: Seabirds;
  readonly viewer = createWildlifeViewer();

  constructor(options: WildlifeOptions) {
    const { scene, terrain, colliders } = options;
    this.terrain = terrain;
    this.birdBatch = new BirdBatch({ csm: options.csm });
    scene.add(this.birdBatch.mesh, this.critterBatch.mesh, this.blobs.mesh);
    this.crabs = new Crabs(options);
    this.shorebirds = new Shorebirds({ terrain, colliders, probe: createProbe(options) });
    this.water = new WildlifeWaterSlots(options.query);
    this.birds = new Seabirds({ ...options, water: this.water });
  }

  /** Once a frame, after the boat has moved; without a player the camera flies freely. */
  update(dt: number, camera: Camera, player: Walker | null) {
    const { birdBatch, critterBatch, blobs } = this;
    const viewer = this.updateViewer(dt, camera, player);
    birdBatch.begin();
    critterBatch.begin();
    blobs.begin();
    this.birds.update(dt, viewer, birdBatch, camera);
    this.shorebirds.update(dt, viewer, birdBatch, camera, blobs);
    this.crabs.update(dt, viewer, critterBatch, camera, blobs);
    birdBatch.commit();
    critterBatch.commit();
    blobs.commit();
    this.water.endFrame();
  }

  /** Who may frighten the animals in this frame; nobody, where a free camera flies high. */
  updateViewer(dt: number, { position: eye }: Camera, player: Walker | null): WildlifeViewer | null {
    const { viewer } = this;
    const { x, z } = player?.position ?? eye;
    const y = player ? player.position.y : eye.y - EYES;
    viewer.mode = player?.mode ?? 'fly';
    if (!viewer.init) {
      viewer.init = true;
      viewer.px = x;
      viewer.pz = z;
    }
    const speed = Math.hypot(x - viewer.px, z - viewer.pz) / Math.max(dt, 0.001);
    viewer.speed += (Math.min(speed, FASTEST) - viewer.speed) * approach(4, dt);
    viewer.px = x;
    viewer.pz = z;
    viewer.x = x;
    viewer.y = y;
    viewer.z = z;
    const ground = Math.max(this.terrain.heightAt(x, z), 0);
    return viewer.mode === 'fly' && y - ground > HIGH ? null : viewer;
  }
}

/** Without it the sanderlings keep to the still water's line. */
function createProbe({ shore, terrainGPU }: WildlifeOptions): SwashProbe | undefined {
  if (!shore || !terrainGPU) return undefined;
  try {
    return new SwashProbe({ shore, terrainGPU });
  } catch (error) {
    console.warn('Wildlife: swash probe unavailable', error);
    return undefined;
  }
}
