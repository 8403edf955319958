import { Euler, Quaternion, Vector3 } from 'three';
import { SHOULDER } from './flipper.ts';
import type { SkinMesh } from './SkinMesh.ts';

/** How the game holds the left flipper while she glides (radians): swept back, and drooping. */
const GLIDE = new Euler(0, 0.22, -0.28, 'YZX');

/** How much of the turn the game gives to the shoulder, and how much more to the tip. */
const SHOULDER_TURN = 0.8;
const TIP_TURN = 0.35;

const turn = new Quaternion();
const vector = new Vector3();

/** Turns a flipper that was shaped as she glides back to where the game's own turn begins. */
export function unfold({ positions, normals, rig }: SkinMesh, side: 1 | -1) {
  const glide = new Quaternion().setFromEuler(GLIDE);
  const angle = 2 * Math.acos(glide.w);
  const axis = new Vector3(glide.x, side * glide.y, side * glide.z).normalize();
  const [x, y, z] = SHOULDER;
  const shoulder = new Vector3(side * x, y, z);
  for (let vertex = 0; 3 * vertex < positions.length; vertex++) {
    turn.setFromAxisAngle(axis, -angle * (SHOULDER_TURN + TIP_TURN * rig[4 * vertex + 2]));
    vector
      .fromArray(positions, 3 * vertex)
      .sub(shoulder)
      .applyQuaternion(turn)
      .add(shoulder);
    vector.toArray(positions, 3 * vertex);
    vector
      .fromArray(normals, 3 * vertex)
      .applyQuaternion(turn)
      .toArray(normals, 3 * vertex);
  }
}
