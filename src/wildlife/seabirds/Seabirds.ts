import type { Camera } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { smoothstep } from '../../math/numbers.ts';
import type { BirdPose } from '../flight/BirdPose.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import type { SeabirdKind } from './BirdAgent.ts';
import { BirdBay, type BirdBayOptions } from './BirdBay.ts';
import type { PelicanSquad } from './PelicanSquad.ts';
import { populate, type Seabird } from './populate.ts';

/** Beyond these distances nobody sees them. */
const VIEW_RANGE: Record<SeabirdKind, number> = { gull: 550, tern: 550, pelican: 800, frigate: 1400 };

/** No bird can fly in more wind (m/s). */
const STRONGEST = 15;

/** The gulls, terns, pelicans and frigatebirds of the bay. */
export class Seabirds extends BirdBay {
  /** All birds, in the order in which they came; the soundscape hears them. */
  readonly agents: readonly Seabird[];
  readonly squad: PelicanSquad;

  constructor(options: BirdBayOptions) {
    super(options);
    const { agents, squad } = populate(this);
    this.agents = agents;
    this.squad = squad;
    for (const { f } of agents) f.P.fresh = true;
  }

  /** Lets every bird live on, and draws those near the camera. */
  update(
    dt: number,
    viewer: WildlifeViewer | null,
    batch: { write(pose: BirdPose): void },
    { position: eye }: Camera,
  ) {
    this.live(dt, viewer);
    for (const { f, kind, visible } of this.agents) {
      const { P: pose } = f;
      const range = VIEW_RANGE[kind];
      const distance = eye.distanceTo(pose.pos);
      if (!visible || distance >= range) continue;
      const { scale, pScale } = pose;
      const shrink = smoothstep(range, 0.8 * range, distance);
      pose.scale = scale * shrink;
      pose.pScale = pScale * shrink;
      batch.write(pose);
      pose.scale = scale;
      pose.pScale = pScale;
    }
  }

  /** The frame's life, without a picture. */
  live(dt: number, viewer: WildlifeViewer | null) {
    this.time += dt;
    this.lastViewer = viewer;
    this.wind
      .copy(sharedUniforms.windDir.value)
      .multiplyScalar(Math.min(sharedUniforms.windSpeed.value, STRONGEST));
    this.squad.update(dt, this);
    for (const agent of this.agents) agent.update(dt, this);
  }
}
