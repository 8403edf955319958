import type { BufferGeometry } from 'three';
import { composeMatrix, mergeParts, type PartOptions, preparePart } from '../../render/parts/partKit.ts';

/** Puts the parts of one of the game's things together: what each is made of, and where it sits. */
export class PropParts {
  private readonly _parts: BufferGeometry[] = [];

  /** Position, then Euler angles, then scale; what is left out changes nothing. */
  add(geometry: BufferGeometry, look: PartOptions, ...place: Parameters<typeof composeMatrix>): this {
    this._parts.push(preparePart(geometry, { ...look, matrix: composeMatrix(...place) }));
    return this;
  }

  merged(): BufferGeometry {
    return mergeParts(this._parts);
  }
}
