import { BufferGeometry, InterleavedBuffer, InterleavedBufferAttribute } from 'three';
import { seededRandom } from '../../math/numbers.ts';
import { shrubLobes } from './shrub.ts';
import { treeLobes } from './tree.ts';

/** Lobes in a row of the table; a shrub's row leaves some at 0. */
export const LOBES_PER_VARIANT = 8;

/** Crown variants: how many lobes each has, and how many of them may be missing. */
const VARIANTS = [
  { lobes: treeLobes.length, missing: 1 },
  { lobes: treeLobes.length, missing: 1 },
  { lobes: treeLobes.length, missing: 1 },
  { lobes: shrubLobes.length, missing: 1 },
  { lobes: shrubLobes.length, missing: 1 },
];

/** Size of every lobe in each crown variant, three of trees and two of shrubs; 0 leaves the lobe out. */
export const lobeVariantTable: Float32Array = drawVariants();

function drawVariants(): Float32Array {
  const random = seededRandom(4711);
  const table = new Float32Array(VARIANTS.length * LOBES_PER_VARIANT);
  for (const [row, { lobes, missing }] of VARIANTS.entries()) {
    let dropped = 0;
    for (let lobe = 0; lobe < lobes; lobe++) {
      if (lobe >= 2 && random() < 0.3 && dropped < missing) dropped++;
      else table[row * LOBES_PER_VARIANT + lobe] = 0.74 + 0.44 * random();
    }
  }
  return table;
}

/** The crown whose lobe sizes start at `table[offset]`; the shader moves near crowns in the same way. */
export function bakeLobeVariant(
  geometry: BufferGeometry,
  table: ArrayLike<number>,
  offset: number,
): BufferGeometry {
  const { position, aLobe } = geometry.attributes;
  if (!(position instanceof InterleavedBufferAttribute)) {
    throw new Error('bakeLobeVariant: pass a plant geometry, with its attributes in one buffer');
  }
  const buffer = new InterleavedBuffer(position.data.array.slice(), position.data.stride);
  const variant = new BufferGeometry();
  for (const [name, attribute] of Object.entries(geometry.attributes)) {
    const start = (attribute as InterleavedBufferAttribute).offset;
    variant.setAttribute(name, new InterleavedBufferAttribute(buffer, attribute.itemSize, start));
  }
  const moved = variant.attributes.position;
  for (let k = 0; k < position.count; k++) {
    const lobe = aLobe.getW(k);
    if (lobe < 0) continue;
    const shrink = 1 - table[offset + lobe];
    moved.setXYZ(
      k,
      position.getX(k) + aLobe.getX(k) * shrink,
      position.getY(k) + aLobe.getY(k) * shrink,
      position.getZ(k) + aLobe.getZ(k) * shrink,
    );
  }
  variant.setIndex(geometry.index);
  variant.boundingSphere = geometry.boundingSphere?.clone() ?? null;
  return variant;
}
