import { Group, MathUtils, type Vector3 } from 'three';
import { approach } from '../../math/numbers.ts';
import type { Material } from '../../render/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { GameVendor } from '../GameWorld.ts';
import type { VendorId } from '../vendorTalk.ts';
import { buildVendorFigure, type VendorLook } from './buildVendorFigure.ts';
import { isWithinReach } from './isWithinReach.ts';

/** From this near a passer-by is looked at, by turning no farther than this (m, radians). */
const LOOK_DISTANCE = 8;
const MAX_TURN = 1.1;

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
  /** What turns. */
  readonly figure: SceneMesh;
  private _time = 10 * Math.random();
  private _turn = 0;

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
  }: VendorOptions) {
    this.id = id;
    this.name = name;
    this.kind = kind;
    this.greeting = greeting;
    this.idle = idle;
    this.radius = radius;
    this.position = position.clone();
    this.yaw = yaw;
    this.figure = new SceneMesh(buildVendorFigure(look), material);
    this.figure.castShadow = true;
    this.group.name = `Vendor:${name}`;
    this.group.position.copy(position);
    this.group.rotation.y = yaw;
    this.group.add(this.figure);
  }

  inRange(point: Vector3): boolean {
    return isWithinReach(this.position, point, this.radius);
  }

  /** `target` is where the player walks, if the player does. */
  update(dt: number, target: Vector3 | null): void {
    this._time += dt;
    const { _time: t, figure } = this;
    this._turn += (this._turnTo(target) - this._turn) * approach(2.5, dt);
    figure.rotation.set(0, this._turn + 0.05 * Math.sin(0.37 * t), 0.02 * Math.sin(0.23 * t));
    figure.scale.y = 1 + 0.006 * Math.sin(1.6 * t);
  }

  private _turnTo(target: Vector3 | null): number {
    if (!target) return 0;
    const dx = target.x - this.position.x;
    const dz = target.z - this.position.z;
    if (Math.hypot(dx, dz) >= LOOK_DISTANCE) return 0;
    const turn = MathUtils.euclideanModulo(Math.atan2(dx, dz) - this.yaw + Math.PI, 2 * Math.PI) - Math.PI;
    return MathUtils.clamp(turn, -MAX_TURN, MAX_TURN);
  }
}
