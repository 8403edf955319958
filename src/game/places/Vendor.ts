import { Group, type Object3D, Sphere, Vector3 } from 'three';
import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import type { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { SkinnedModel } from '../../render/skinned/SkinnedModel.ts';
import { loadSkinnedGlb } from '../../render/skinned/skinnedGlb.ts';
import type { GameVendor } from '../GameWorld.ts';
import type { VendorId } from '../vendorTalk.ts';
import { buildVendorFigure, type VendorLook } from './buildVendorFigure.ts';
import { isWithinReach } from './isWithinReach.ts';
import softLight from './softLight.wgsl?raw';

/** From this near a passer-by is looked at, by turning no farther than this (m, radians). */
const LOOK_DISTANCE = 8;
const MAX_TURN = 1.1;
/** Who comes so much nearer than the talking range gets a wave (m). */
const GREETING_MARGIN = 3;
/** From farther away nobody sees them move (m). */
const FREEZE_DISTANCE = 60;

/** Around whoever stands at the model's origin, whatever the arms do. */
const STANDING_ROOM = new Sphere(new Vector3(0, 1, 0), 1.8);

/** Names of the movements in a character's file. */
export interface VendorClips {
  idle: string;
  talk: string;
  greet: string;
}

export interface VendorCharacter extends Partial<VendorClips> {
  url: string;
}

export interface VendorOptions {
  id: VendorId;
  name: string;
  kind?: GameVendor['kind'];
  /** Of the feet. */
  position: Vector3;
  yaw?: number;
  radius?: number;
  greeting?: string;
  idle?: string;
  material: Material;
  look?: Partial<VendorLook>;
  /** Takes the place of the plain figure once it is there. */
  character?: VendorCharacter;
}

/** Somebody to trade with, who turns to whoever comes near. */
export class Vendor implements GameVendor {
  readonly id: VendorId;
  readonly name: string;
  readonly kind: GameVendor['kind'];
  readonly greeting: string;
  readonly idle: string;
  readonly radius: number;
  readonly position: Vector3;
  readonly yaw: number;
  talking = false;
  readonly group = new Group();
  readonly model = new Group();
  /** What turns. */
  figure: Object3D;
  character: SkinnedModel | null = null;
  private _clips: VendorClips | null = null;
  private _time = 10 * Math.random();
  private _turn = 0;
  private _near = false;

  constructor({
    id,
    name,
    kind = 'buyer',
    position,
    yaw = 0,
    radius = 2.6,
    greeting = '',
    idle = '',
    material,
    look,
    character,
  }: VendorOptions) {
    this.id = id;
    this.name = name;
    this.kind = kind;
    this.greeting = greeting;
    this.idle = idle;
    this.radius = radius;
    this.position = position.clone();
    this.yaw = yaw;
    const figure = new SceneMesh(buildVendorFigure(look), material);
    figure.castShadow = true;
    this.figure = figure;
    this.group.name = `Vendor:${name}`;
    this.group.position.copy(position);
    this.group.rotation.y = yaw;
    this.group.add(this.model);
    this.model.add(figure);
    if (character) {
      this.loadCharacter(character.url, character).catch(error => {
        console.warn('Vendor: character failed to load', error);
      });
    }
  }

  async loadCharacter(
    url: string,
    {
      idle = 'idle_neutral_01',
      talk = 'gestic_talk_relaxed_01',
      greet = 'wave_01',
    }: Partial<VendorClips> = {},
  ): Promise<void> {
    const character = await SkinnedModel.create(await loadSkinnedGlb(url), {
      materials: () => ({ surface: softLight }),
    });
    for (const material of character.materials) material.underwaterLighting = 'lite';
    for (const mesh of character.meshes) {
      mesh.geometry.boundingSphere = STANDING_ROOM;
      mesh.frustumCulled = true;
    }
    // Two traders don't breathe in step.
    character.play(idle, { fade: 0.01, from: Math.random() * character.clipDuration(idle) });
    character.update(0);
    character.onClipEnd = () => this._carryOn(0.5);
    this._clips = { idle, talk, greet };
    this.character = character;
    this.setModel(character.group);
  }

  setModel(figure: Object3D): void {
    this.model.clear();
    this.model.add(figure);
    this.figure = figure;
  }

  inRange(point: Vector3): boolean {
    return isWithinReach(this.position, point, this.radius);
  }

  /** `target` is where the player walks, if the player does. */
  update(dt: number, target: Vector3 | null): void {
    this._time += dt;
    this._turn += (this._turnTo(target) - this._turn) * approach(2.5, dt);
    if (this.character) this._animate(this.character, dt, target);
    else this._sway();
  }

  private _sway(): void {
    const { _time: t, figure } = this;
    figure.rotation.set(0, this._turn + 0.05 * Math.sin(0.37 * t), 0.02 * Math.sin(0.23 * t));
    figure.scale.y = 1 + 0.006 * Math.sin(1.6 * t);
  }

  private _animate(character: SkinnedModel, dt: number, target: Vector3 | null): void {
    const distance = target
      ? Math.hypot(target.x - this.position.x, target.z - this.position.z)
      : Number.POSITIVE_INFINITY;
    const wasNear = this._near;
    this._near = distance < this.radius + GREETING_MARGIN;
    if (distance > FREEZE_DISTANCE) {
      character.hold();
      return;
    }
    const greet = this._clips?.greet ?? '';
    if (this._near && !wasNear && !this.talking && character.clipDuration(greet) > 0) {
      character.play(greet, { fade: 0.35, loop: false });
    }
    // A wave is never cut short.
    if (character.current !== greet) this._carryOn(0.6);
    this.figure.rotation.y = this._turn;
    character.update(dt);
  }

  /** Talks or waits; without a movement for talking it waits all the same. */
  private _carryOn(fade: number): void {
    const { character, _clips: clips } = this;
    if (!character || !clips) return;
    const canTalk = character.clipDuration(clips.talk) > 0;
    character.play(this.talking && canTalk ? clips.talk : clips.idle, { fade });
  }

  private _turnTo(target: Vector3 | null): number {
    if (!target) return 0;
    const dx = target.x - this.position.x;
    const dz = target.z - this.position.z;
    if (Math.hypot(dx, dz) >= LOOK_DISTANCE) return 0;
    return clamp(angleDelta(Math.atan2(dx, dz), this.yaw), -MAX_TURN, MAX_TURN);
  }
}
