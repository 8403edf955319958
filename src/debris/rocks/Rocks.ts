import { type Camera, Frustum, Group, type Object3D, Sphere } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import type { PlantedVillage } from '../../placement/villageObstacles.ts';
import { FadedInstances } from '../../render/batch/FadedInstances.ts';
import { ViewWatch } from '../../render/drawing/ViewWatch.ts';
import { setViewFrustum } from '../../render/drawing/viewFrustum.ts';
import type { SceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { Colliders } from '../../terrain/Colliders.ts';
import type { TerrainMesh } from '../../terrain/TerrainMesh.ts';
import { buildRockGeometry } from './buildRockGeometry.ts';
import { placeRocks } from './placeRocks.ts';
import type { RockInstance } from './RockPlacer.ts';
import { createRockMaterial } from './rockMaterial.ts';
import { ROCK_LOD, rockSeed, rockStyles } from './rockStyles.ts';

export interface RocksOptions {
  scene: Object3D;
  /** Without its textures the rocks are plain grey. */
  terrain: Pick<TerrainMesh, 'data'> & Partial<Pick<TerrainMesh, 'gpu'>>;
  village?: Pick<PlantedVillage, 'getFootprints'>;
  colliders?: Colliders;
  /** Where they lie, if that is known already. */
  instances?: readonly RockInstance[];
  seed?: number;
  castShadow?: boolean;
  /** The rocks lie in the hills' shadow. */
  sunShadow?: boolean;
}

/** The rocks of one shape. */
interface Bucket {
  members: readonly RockInstance[];
  near: FadedInstances;
  far: FadedInstances;
}

/** A rock's sphere is widened by this, as its shadow falls into view before it does. */
const SHADOW_REACH = 12;
/** The lists hold until the camera has gone so far, or turned. */
const STEP = 1;

const frustum = new Frustum();
const sphere = new Sphere();

/** All rocks of the island: four shapes, each in two levels of detail that dissolve into each other. */
export class Rocks {
  readonly group = new Group();
  readonly material: SceneMaterial;
  readonly instances: readonly RockInstance[];
  private readonly _buckets: readonly Bucket[];
  private readonly _view = new ViewWatch(STEP);

  constructor({
    scene,
    terrain,
    village,
    colliders,
    seed,
    instances = placeRocks(terrain.data, { seed, footprints: village?.getFootprints() }),
    castShadow = true,
    sunShadow = true,
  }: RocksOptions) {
    this.instances = instances;
    if (colliders) addColliders(colliders, this.instances);
    this.material = createRockMaterial(terrain.gpu, sunShadow);
    this.group.name = 'Rocks';
    this._buckets = rockStyles.map((style, index) => {
      const members = this.instances.filter(rock => rock.style === index);
      const level = (name: string, detail: number, castsShadow: boolean) => {
        const geometry = buildRockGeometry(style, rockSeed(index), detail);
        const rocks = new FadedInstances(geometry, this.material, members.length, 'iLod', 2);
        rocks.mesh.name = `rocks-${style.name}-${name}`;
        rocks.mesh.castShadow = castsShadow;
        this.group.add(rocks.mesh);
        return rocks;
      };
      return {
        members,
        near: level('near', ROCK_LOD.near, castShadow),
        far: level('far', ROCK_LOD.far, false),
      };
    });
    scene.add(this.group);
  }

  /** Lists the rocks in view, each at the level that its distance asks for. */
  update(camera: Camera) {
    if (!this._view.hasChanged(camera)) return;
    setViewFrustum(frustum, camera);
    for (const { members, near, far } of this._buckets) {
      near.count = 0;
      far.count = 0;
      for (const rock of members) {
        sphere.center.set(rock.x, rock.y, rock.z);
        sphere.radius = rock.radius + SHADOW_REACH;
        if (!frustum.intersectsSphere(sphere)) continue;
        const distance = sphere.center.distanceTo(this._view.eye);
        const nearEnd = ROCK_LOD.nearDistance + ROCK_LOD.nearPerSize * rock.size;
        const farEnd = ROCK_LOD.cullDistance + ROCK_LOD.cullPerSize * rock.size;
        const gone = smoothstep(0.88 * farEnd, farEnd, distance);
        if (gone >= 1) continue;
        const halfBand = ROCK_LOD.band / 2;
        const change = smoothstep((1 - halfBand) * nearEnd, (1 + halfBand) * nearEnd, distance);
        if (change < 1) near.fades.setXY(near.add(rock.matrix), change, 1);
        if (change > 0) far.fades.setXY(far.add(rock.matrix), change * (1 - gone), 0);
      }
      near.commit();
      far.commit();
    }
  }

  dispose() {
    for (const { near, far } of this._buckets) {
      near.mesh.geometry.dispose();
      far.mesh.geometry.dispose();
    }
    this.material.dispose();
    this.group.removeFromParent();
  }
}

/** Big rocks that show above the water stop whoever runs into them. */
function addColliders(colliders: Colliders, rocks: readonly RockInstance[]) {
  for (const { x, y, z, size, sy } of rocks) {
    const top = y + 0.8 * size * sy;
    if (size >= 0.9 && top >= -0.3) {
      colliders.addCylinder(x, z, 0.75 * size, y - 0.5 * size, top, { tag: 'rock' });
    }
  }
}
