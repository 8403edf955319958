import { BufferAttribute, BufferGeometry, Vector3 } from 'three';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import lineVertex from './fishingLine.wgsl?raw';
import { LINE_SEGMENTS } from './rodShape.ts';

/** The line's curve: from the rod's tip over the point that its sag pulls it to, to the bobber. */
export class FishingLine {
  readonly lineA = { value: new Vector3() };
  readonly lineB = { value: new Vector3() };
  readonly lineCtl = { value: new Vector3() };
  /** Where the line was in the frame before: it would smear without. */
  readonly lineWasA = { value: new Vector3() };
  readonly lineWasB = { value: new Vector3() };
  readonly lineWasCtl = { value: new Vector3() };
  private readonly _lastTip = new Vector3();

  hang(tip: Vector3, bobber: Vector3, tautness: number, isFlying: boolean) {
    const { lineA, lineB, lineCtl } = this;
    this.lineWasA.value.copy(lineA.value);
    this.lineWasB.value.copy(lineB.value);
    this.lineWasCtl.value.copy(lineCtl.value);
    lineA.value.copy(tip);
    lineB.value.copy(bobber);
    const sag = tip.distanceTo(bobber) * (isFlying ? 0.03 : 0.07) * (1 - tautness) + 0.02;
    lineCtl.value.addVectors(tip, bobber).multiplyScalar(0.5);
    lineCtl.value.y -= sag;
    // It lags behind a rod that whips.
    if (isFlying) lineCtl.value.addScaledVector(tip, -2).addScaledVector(this._lastTip, 2);
    this._lastTip.copy(tip);
  }
}

export function createLineMesh(line: FishingLine): SceneMesh {
  const material = sceneMaterial({
    name: 'fishingLine',
    color: 0xd8dde0,
    roughness: 0.35,
    side: 'double',
    uniforms: {
      lineA: 'vec3f',
      lineB: 'vec3f',
      lineCtl: 'vec3f',
      lineWasA: 'vec3f',
      lineWasB: 'vec3f',
      lineWasCtl: 'vec3f',
    },
    attributes: { aLine: 'vec2f' },
    vertex: lineVertex,
  });
  const { lineA, lineB, lineCtl, lineWasA, lineWasB, lineWasCtl } = line;
  Object.assign(material.uniformBlock.fields, { lineA, lineB, lineCtl, lineWasA, lineWasB, lineWasCtl });
  const mesh = new SceneMesh(buildLineGeometry(LINE_SEGMENTS), material);
  mesh.name = 'FishingLine';
  return mesh;
}

/** A strip whose places the material works out: `aLine` says how far along the line, and on which side. */
export function buildLineGeometry(segments: number): BufferGeometry {
  const count = 2 * (segments + 1);
  const places = Float32Array.from({ length: 2 * count }, (_, i) =>
    i % 2 ? (i % 4 === 1 ? -1 : 1) : Math.floor(i / 4) / segments,
  );
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(3 * count), 3));
  geometry.setAttribute('aLine', new BufferAttribute(places, 2));
  geometry.setIndex(
    Array.from({ length: segments }, (_, i) => [0, 1, 2, 1, 3, 2].map(corner => 2 * i + corner)).flat(),
  );
  return geometry;
}
