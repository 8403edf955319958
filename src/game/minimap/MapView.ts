import { type Camera, Vector3 } from 'three';
import type { LiveElement } from '../../ui/LiveElement.ts';
import { MAP_SCALE, MAP_X, MAP_Z } from './MapPainter.ts';

const forward = new Vector3();

/** The round window on the map: the camera in its middle, and what lies ahead on top. */
export class MapView {
  /** Half the window's width in pixels. */
  half = 0;
  /** Pixels a metre. */
  scale = 1;
  x = 0;
  z = 0;
  private _forwardX = 0;
  private _forwardZ = -1;

  look(camera: Camera, width: number, radiusM: number): void {
    this.half = width / 2;
    this.scale = this.half / radiusM;
    this.x = camera.position.x;
    this.z = camera.position.z;
    camera.getWorldDirection(forward);
    const length = Math.hypot(forward.x, forward.z);
    const isLevel = length >= 1e-4;
    this._forwardX = isLevel ? forward.x / length : 0;
    this._forwardZ = isLevel ? forward.z / length : -1;
  }

  /** Lays the painted map under the window. */
  turn(canvas: LiveElement): void {
    const turn = -Math.PI / 2 - Math.atan2(this._forwardZ, this._forwardX);
    const scale = this.scale / MAP_SCALE;
    const x = -(this.x - MAP_X) * MAP_SCALE * scale;
    const y = -(this.z - MAP_Z) * MAP_SCALE * scale;
    const cos = Math.cos(turn);
    const sin = Math.sin(turn);
    canvas.style('rotate', turn, 'rad');
    canvas.style('scale', scale);
    canvas.move(this.half + cos * x - sin * y, this.half + sin * x + cos * y);
  }

  /**
   * Puts a mark where a point of the world is, or on the rim toward it; `margin` keeps it inside. A mark that is
   * larger than the window has no rim to lie on, and goes where it belongs. True when it lies on the rim.
   */
  place(mark: LiveElement, x: number, z: number, margin: number, arrow?: LiveElement): boolean {
    const dx = (x - this.x) * this.scale;
    const dz = (z - this.z) * this.scale;
    let right = -dx * this._forwardZ + dz * this._forwardX;
    let down = -(dx * this._forwardX + dz * this._forwardZ);
    const length = Math.hypot(right, down);
    const room = this.half - margin;
    const isBeyond = room > 0 && length > room;
    if (isBeyond) {
      right *= room / length;
      down *= room / length;
      arrow?.style('rotate', Math.atan2(right, -down), 'rad');
    }
    mark.move(this.half + right, this.half + down);
    return isBeyond;
  }
}
