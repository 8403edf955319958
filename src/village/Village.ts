/*
 * Builds the village once from a fixed seed and afterwards only moves what hangs in the wind. The
 * constructor hands a shared context to the builders, which fill the kits, lights and colliders;
 * the static kit then becomes meshes, while sign and lanterns become objects of their own that
 * swing about a pivot. All of them hang in one group, added to the scene at the end. `update`
 * passes the frame's wind to the swings, and `dispose` frees what the village made.
 */
import { Group, Mesh, type Object3D } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { seededRandom } from '../math/numbers.ts';
import { subSteps } from '../math/subSteps.ts';
import { MeshKit } from '../render/kit/MeshKit.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import type { Colliders } from '../terrain/Colliders.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { assembleVillage } from './assembleVillage.ts';
import type { BoardwalkPath } from './boardwalk/buildBoardwalk.ts';
import { buildVillageParts } from './buildVillageParts.ts';
import { PropStamper } from './PropStamper.ts';
import type { HungLantern } from './pier/PierContext.ts';
import type { FishDisplay, FishKit } from './props/fishDisplay.ts';
import { RandomStream } from './RandomStream.ts';
import { buildSwinging } from './swing/buildSwinging.ts';
import { LanternSwing } from './swing/LanternSwing.ts';
import { SignSwing } from './swing/SignSwing.ts';
import type { Wind } from './swing/Wind.ts';
import type { VillageFootprint, VillageLight } from './VillageBuildContext.ts';
import type { VillageBuilding } from './VillageBuilding.ts';
import { createVillageMaterials, type VillageMaterials } from './VillageMaterials.ts';
import { VillageTextureBaker } from './VillageTextureBaker.ts';

/**
 * The random stream starts from this number, so changing it, or the order of draws in the
 * builders, changes the village.
 */
const SEED = 90_210;

/**
 * Refilled on each update and shared by all swings, which saves a new object per frame.
 */
const wind: Wind = { speed: 0, x: 0, z: 0 };

export interface VillageOptions {
  scene: Object3D;
  /** Gets level pads for the houses: build what reads its heights afterwards. */
  terrain: TerrainData;
  colliders: Colliders;
  /** Shows the fish that lie and hang about; without it racks and stalls are empty. */
  fish?: FishDisplay & { build(): SceneMesh };
}

/** The fishing village and its harbour: everything built at once, only lanterns and the sign still move. */
export class Village {
  readonly scene: Object3D;
  readonly terrain: TerrainData;
  readonly colliders: Colliders;
  readonly group = new Group();
  /**
   * Has to stay above `materials`, whose initialiser reads it.
   */
  readonly textures = new VillageTextureBaker();
  readonly materials: VillageMaterials = createVillageMaterials(this.textures);
  /**
   * The builders push into this same array through the context, and `getLightSources` returns it
   * without copying.
   */
  readonly lights: VillageLight[] = [];
  readonly buildings: readonly VillageBuilding[];
  readonly footprints: readonly VillageFootprint[];
  /** From the pier's steps to the plaza. */
  readonly path: BoardwalkPath;
  readonly sidePaths: readonly BoardwalkPath[];
  readonly meshes: readonly SceneMesh[];
  readonly sign: Group;
  readonly lanterns: readonly LanternSwing[];
  private readonly _signSwing: SignSwing;

  constructor({ scene, terrain, colliders, fish }: VillageOptions) {
    this.scene = scene;
    this.terrain = terrain;
    this.colliders = colliders;
    this.group.name = 'Village';

    const kit: FishKit = new MeshKit();
    // Must be set before the builders run, since they reach the fish through the kit.
    kit.fishDisplay = fish;
    // The sign gets a kit apart from the static one because it turns about its pivot as a whole.
    const signKit = new MeshKit();
    const context = {
      B: kit,
      terrain,
      colliders,
      rand: new RandomStream(seededRandom(SEED)),
      lights: this.lights,
      inst: new PropStamper(kit),
      signB: signKit,
      // A fresh kit for each call, so that every hanging thing can move by itself.
      hang: () => new MeshKit(),
    };
    const { pierInfo, path, sidePaths, buildings, footprints } = buildVillageParts(context, terrain);
    this.path = path;
    this.sidePaths = sidePaths;
    this.buildings = buildings;
    this.footprints = footprints;

    // Only after `buildVillageParts`, which has to have filled the kit.
    this.meshes = assembleVillage(kit, this.materials, this.textures);
    this.sign = buildSwinging('village_sign', signKit, pierInfo.signPivot, {
      materials: this.materials,
      castShadow: true,
    });
    // With this order the turn about y is applied outermost, so tilts about x and z follow the way
    // the sign faces.
    this.sign.rotation.order = 'YXZ';
    this._signSwing = new SignSwing(this.sign);
    this.lanterns = pierInfo.hung.map(lantern => this._hang(lantern));
    this.group.add(
      ...(this.meshes as unknown as Object3D[]),
      this.sign,
      ...this.lanterns.map(({ obj }) => obj),
    );
    // Comes after the builders, so the mesh can include the fish they have laid out by then.
    if (fish) this.group.add(fish.build());
    scene.add(this.group);
  }

  /** Where plants, rocks and animals keep out. */
  getFootprints(): readonly VillageFootprint[] {
    return this.footprints;
  }

  /** The positions of hung lanterns move. */
  getLightSources(): readonly VillageLight[] {
    return this.lights;
  }

  /** Once a frame: swings the lanterns and the sign in the wind. */
  update(dt = 1 / 60) {
    const { windDir, windSpeed } = sharedUniforms;
    wind.speed = windSpeed.value;
    wind.x = windDir.value.x;
    // The wind direction is a vector on the ground plane: its `y` holds the world's z.
    wind.z = windDir.value.y;
    // One split of the frame serves all swings: each takes `count` steps of length `h`.
    const { count, h } = subSteps(dt);
    for (const lantern of this.lanterns) lantern.update(count, h, wind);
    this._signSwing.update(count, h, wind);
  }

  /**
   * Geometries are found by walking the group, so this must precede any emptying of it; materials
   * are freed once each because meshes and swinging parts share them. The village can't be used
   * afterwards.
   */
  dispose() {
    this.group.traverse(object => {
      if (object instanceof Mesh) object.geometry.dispose();
    });
    for (const material of Object.values(this.materials)) material.dispose();
    this.textures.dispose();
    this.group.removeFromParent();
  }

  /**
   * Passes `live` on to the swing, which keeps it at the moving lantern; lights that hold the same
   * vector follow without further calls.
   */
  private _hang({ B, pivot, rest, live }: HungLantern): LanternSwing {
    const obj = buildSwinging('village_lantern', B, pivot, { materials: this.materials, castShadow: false });
    return new LanternSwing(obj, pivot, rest, live);
  }
}
