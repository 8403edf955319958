/*
 * Checks that parts from different sources end up in one vertex format, that buckets merge them,
 * and that their faces look outward. The last is tested by volume: partVolume is compared with the
 * result of a formula, and for the plate the normals are checked as well.
 */
import { BoxGeometry, InterleavedBuffer, InterleavedBufferAttribute, Matrix4, Vector2, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { partVolume } from '../../boat/partFaces.ts';
import { extrudeOutline } from '../../boat/partSurfaces.ts';
import { BoatPartBuckets, PART_VERTEX_FORMAT, preparePart } from './partKit.ts';
import { boxPart, cylinderPart, rodBetween, roundedBoxPart, torusPart } from './partShapes.ts';

test('a part of any make gets the common format, and keeps the values that it has', () => {
  const geometry = new BoxGeometry(1, 1, 1).toNonIndexed();
  const values = new InterleavedBuffer(new Float32Array(36 * 4).fill(3), 4);
  geometry.setAttribute('aux', new InterleavedBufferAttribute(values, 4, 0));
  geometry.setAttribute('tangent', geometry.getAttribute('uv'));
  preparePart(geometry, { color: 0xff8000, rough: 0.1, matrix: new Matrix4().makeTranslation(5, 0, 0) });
  expect(Object.keys(geometry.attributes).sort()).toEqual(Object.keys(PART_VERTEX_FORMAT).sort());
  for (const attribute of Object.values(geometry.attributes))
    expect(attribute.array).toBeInstanceOf(Float32Array);
  // Six faces of two triangles have 36 corners. The index was dropped by toNonIndexed, so
  // preparePart has to supply one.
  expect(geometry.index?.count).toBe(36);
  expect(geometry.getAttribute('aux').getX(0)).toBe(3);
  // Green is 0x80, or 128 / 255 = 0.502 in sRGB, which is 0.2159 in linear light.
  expect(geometry.getAttribute('color').getY(0)).toBeCloseTo(0.2159, 3);
  // The box reaches from -0.5 to 0.5 and is moved by 5, so its x starts at 4.5.
  expect(geometry.getAttribute('position').getX(0)).toBeGreaterThan(4);
});

test('a bucket merges what it holds', () => {
  const buckets = new BoatPartBuckets<'hull' | 'glass'>();
  const box = buckets.add('hull', boxPart(1, 2, 1));
  expect(buckets.merged('glass')).toBeNull();
  // A single part comes back as the same object, not as a copy.
  expect(buckets.merged('hull')).toBe(box);
  buckets.add('hull', torusPart(1, 0.1));
  // The ring reaches 1 + 0.1.
  expect(buckets.merged('hull')?.boundingBox?.max.y).toBeCloseTo(1.1);
});

// The rod is a cone frustum with radii 0.3 and 0.1; its length is 5, from the sides 3 and 4.
test.each([
  ['box', boxPart(1, 2, 3), 6],
  ['rounded box', roundedBoxPart(0.05, 0.08, 0.03, 0.02), 0.05 * 0.08 * 0.03 * 0.763],
  ['cylinder', cylinderPart(1, 1, 2, 128), 2 * Math.PI],
  [
    'rod',
    rodBetween(new Vector3(), new Vector3(3, 4, 0), 0.3, 128, 0.1),
    ((0.09 + 0.03 + 0.01) * Math.PI * 5) / 3,
  ],
  ['ring', torusPart(1, 0.1, 64, 128), 2 * Math.PI ** 2 * 0.01],
])('the faces of a %s look outward', (_name, part, volume) => {
  // The ratio lets one tolerance, 0.05, serve tiny and large parts alike.
  expect(partVolume(preparePart(part)) / volume).toBeCloseTo(1, 1);
});

test.each([false, true])('a plate with a hole is the same in either winding (reversed: %s)', reversed => {
  const square = (size: number) => {
    const ring = [
      new Vector2(-size, -size),
      new Vector2(size, -size),
      new Vector2(size, size),
      new Vector2(-size, size),
    ];
    return reversed ? ring.reverse() : ring;
  };
  // The outline repeats its last point, which must not upset the result.
  const plate = extrudeOutline(
    [...square(1), square(1)[3]],
    [square(0.5)],
    (x, y, side) => new Vector3(x, y, -0.1 * side),
  );
  // The area is 4 - 1 = 3, and the thickness 0.1.
  expect(partVolume(plate)).toBeCloseTo(0.3, 6);
  const { position, normal } = plate.attributes;
  for (let i = 0; i < position.count; i++) {
    const outward = new Vector3().fromBufferAttribute(normal, i);
    expect(outward.length()).toBeCloseTo(1, 5);
    if (Math.abs(outward.z) > 0.5) continue;
    // Edges look out of the plate, or into its hole.
    const out = new Vector3().fromBufferAttribute(position, i).dot(outward);
    // Outer edges lie 1 from the centre. In the hole the normal points back to the centre, which
    // gives -0.5; 0.75 separates the two.
    expect(out).toBeCloseTo(Math.abs(position.getX(i)) > 0.75 ? 1 : -0.5, 5);
  }
});
