import { Box3, Scene, Vector3 } from 'three';
import { instanceCountOf } from '../../render/drawing/MeshRenderer.ts';
import type { Exhibit, Stand, StandStage } from '../../testing/Stand.ts';
import { App } from '../App.ts';
import { Bench } from '../Bench.ts';
import { precompile, requestPipelines } from '../precompile.ts';
import { buildBoat, launchBoat } from '../stages/buildBoat.ts';
import { buildPicture } from '../stages/buildPicture.ts';
import { buildSky } from '../stages/buildSky.ts';
import { flood } from '../stages/flood.ts';
import { openView } from '../stages/openView.ts';
import { shapeIsland } from '../stages/shapeIsland.ts';
import { surfaceIsland } from '../stages/surfaceIsland.ts';
import type { Stage } from '../stages.ts';
import { createSandPlane } from './createSandPlane.ts';
import { keepIslandDry } from './keepIslandDry.ts';

/** On the dry beach, a few steps from the water. */
const ON_THE_BEACH = [20, -62] as const;

/** A component alone in an otherwise empty game, which runs its frames as always. */
export interface OpenStand {
  readonly app: App;
  /** Takes the pictures. */
  readonly bench: Bench;
  /** What the component has added. */
  readonly scene: Scene;
  readonly spot: Vector3;
  readonly exhibit: Exhibit | undefined;
  /** Pipelines of its meshes, for the view and for shadows. */
  readonly pipelines: number;
}

/** Builds of the game only what the stand has asked for. */
export async function openStand(stand: Stand): Promise<OpenStand> {
  const container = document.createElement('div');
  container.id = 'app';
  document.body.append(container);
  const app = new App();
  // A picture needs every pipeline, however long it takes.
  app.qs.set('bench', '');
  if (!stand.clouds && !app.qs.has('clouds')) app.qs.set('noClouds', '');
  if (!stand.caustics && !app.qs.has('caustics')) app.qs.set('noCaustics', '');
  const scene = new Scene();
  const spot = new Vector3();
  let shared = 0;
  let exhibit: Exhibit | undefined;

  const laySand = () => spreadSand(app, stand.ground);
  const place = async () => {
    const [x, z] = stand.at ?? (stand.terrain ? ON_THE_BEACH : [0, 0]);
    const ground = app.terrainData?.heightAt(x, z) ?? stand.ground ?? 0;
    spot.set(x, stand.water ? Math.max(ground, 0) : ground, z);
    // Those of the ground and the sea compile while the component is built.
    requestPipelines(app);
    shared = app.engine.meshRenderer.stats.pipelines;
    app.scene.add(scene);
    exhibit = await stand.place(stageOf(app, scene, spot));
    app.exhibit = exhibit;
  };
  const stages: readonly (Stage['build'] | false | undefined)[] = [
    openView,
    buildSky,
    stand.terrain && shapeIsland,
    stand.terrain && surfaceIsland,
    stand.terrain && !stand.water && keepIslandDry,
    !stand.water && laySand,
    stand.boat && buildBoat,
    stand.water && flood,
    stand.boat && launchBoat,
    buildPicture,
    place,
    precompile,
  ];
  await app.init(
    undefined,
    stages.flatMap(build => (build ? { value: 0, text: build.name, build } : [])),
  );
  const pipelines = app.engine.meshRenderer.stats.pipelines - shared;
  return { app, bench: new Bench(app), scene, spot, exhibit, pipelines };
}

function stageOf(app: App, scene: Scene, spot: Vector3): StandStage {
  return {
    scene,
    spot,
    need(name) {
      const part = app[name];
      if (part === undefined || part === null) {
        throw new Error(`Stand: there is no ${name}; "terrain", "water" or "clouds" may bring it`);
      }
      return part as NonNullable<typeof part>;
    },
  };
}

/** Round the island it goes on with the sea floor, up to the horizon. */
function spreadSand({ scene, terrainData }: App, height = 0) {
  const plane = createSandPlane();
  plane.position.y = terrainData ? terrainData.heightAt(Infinity, 0) - 0.5 : height;
  scene.add(plane);
}

/** The space that the pictures show. */
export function boundsOf({ size, lookAt }: Stand, { scene, spot, exhibit }: OpenStand): Box3 {
  if (exhibit?.bounds) return exhibit.bounds;
  const bounds = new Box3().setFromObject(scene);
  if (bounds.isEmpty()) bounds.setFromCenterAndSize(spot, new Vector3(1, 1, 1));
  if (!size && !lookAt) return bounds;
  const center = lookAt ? new Vector3(...lookAt).add(spot) : bounds.getCenter(new Vector3());
  const extent = bounds.getSize(new Vector3());
  if (typeof size === 'number') extent.setScalar(size);
  else if (size) extent.set(...size);
  return bounds.setFromCenterAndSize(center, extent);
}

/** What the camera draws of the component. Only the GPU knows the triangles of indirect draws. */
export function countDraws({ app, scene }: OpenStand) {
  const { opaque, transparent } = app.engine.meshRenderer.collect(scene, { camera: app.camera });
  const items = [...opaque, ...transparent];
  const triangles = items.reduce((sum, { object, geometry, start, count }) => {
    const length = geometry.index?.count ?? geometry.attributes.position?.count ?? 0;
    return sum + (Math.min(count, length - start) / 3) * instanceCountOf(object, geometry);
  }, 0);
  return { draws: items.length, triangles };
}
