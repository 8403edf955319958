/*
 * Turns boxes, ready geometries, ropes, sheets, ice, discs and bundled props into entries of one
 * vertex list, so that a whole stall ends as a single geometry. A caller adds its shapes and then
 * calls the inherited `build`. A shape notes the current vertex count, adds vertices and writes
 * triangles relative to that count. Shapes placed by a matrix set `_turn` before `_add`; ropes
 * push points that are already in the stall's frame. Random values come from the builder's one
 * sequence, so reordering calls changes the crookedness of what follows.
 */
import { type BufferGeometry, type Matrix4, Vector3 } from 'three';
import { type Place, toVector } from '../../render/parts/partShapes.ts';
import type { StallProp, StallProps } from './StallKit.ts';
import { type Pair, StallVertices, type Triple } from './StallVertices.ts';
import { splitLanternGlass } from './splitLanternGlass.ts';
import { CORRUGATION, type SignRect, STALL_LAYERS, STALL_SURFACES } from './stallTables.ts';

export type Axis = 'x' | 'y' | 'z';

export interface BoxLook {
  /**
   * Falls back to WALL in `box` and to DIAL in `disc`, which reads only this, `color` and
   * `uv2Rect`.
   */
  layer?: number;
  /** Linear. */
  color?: Triple;
  /** Where on its surface the box was cut out; anywhere without it. */
  off?: Pair;
  /** Along which of the box's axes the grain runs. */
  along?: Axis;
  /** Of a plain layer: roughness and metalness. */
  params?: Pair;
  /** What is written on the face toward +z. */
  uv2Rect?: SignRect;
}

export interface GeometryLook {
  /**
   * Falls back to PLAIN, not to WALL as in `box`, so a look used for both has to name its layer.
   */
  layer?: number;
  color?: Triple;
  params?: Pair;
  /**
   * Multiplies the uv for the surface only; `uv2FromUV` reads them unscaled.
   */
  uvScale?: Pair;
  /** The part of the signs that the geometry's uv cover. */
  uv2FromUV?: SignRect;
}

const WHITE: Triple = [1, 1, 1];
const HEMP: Triple = [0.62, 0.53, 0.38];
const AXES = { x: 0, y: 1, z: 2 } as const;
/**
 * Counterclockwise in the plane of u and v; the index lists in `box` rely on this order.
 */
const FACE_CORNERS = [
  [-1, -1],
  [1, -1],
  [1, 1],
  [-1, 1],
] as const;

const CORRUGATION_TILE = STALL_SURFACES[STALL_LAYERS.TIN].size;

const ICE_ROWS = 23;
const ICE_COLUMNS = 37;

const EAST = new Vector3(1, 0, 0);
const UP = new Vector3(0, 1, 0);
/**
 * Scratch vectors for the methods below. `_add` transforms them in place, so they must be filled
 * anew for each vertex and not be read after it.
 */
const place = new Vector3();
const direction = new Vector3();

/** Puts a stall together out of boards, props and whatever else its one material can cover. */
export class StallBuilder extends StallVertices {
  constructor(
    readonly assets: StallProps,
    seed = 1,
  ) {
    super(seed);
  }

  /** Of full sizes, around the matrix's origin. Its surface keeps its size in metres on every face. */
  box(width: number, height: number, depth: number, matrix: Matrix4, look: BoxLook = {}): void {
    const { layer = STALL_LAYERS.WALL, color = WHITE, along = 'x', params = [0, 0], uv2Rect } = look;
    // Without `off` a box takes two random draws, so giving it one also shifts everything random
    // that comes later.
    const [offU, offV] = look.off ?? [this.rnd(), this.rnd()];
    const { size, grain } = STALL_SURFACES[layer] ?? { size: 1, grain: 'u' };
    const half = [width / 2, height / 2, depth / 2];
    const corner: [number, number, number] = [0, 0, 0];
    this._turn.getNormalMatrix(matrix);
    for (let face = 0; face < 6; face++) {
      // Faces come in pairs: 0 and 1 are +x and -x, 2 and 3 are +y and -y, 4 and 5 are +z and -z.
      // `boxSignUV` counts on 4 being +z.
      const axis = face >> 1;
      const side = face % 2 ? -1 : 1;
      const next = [(axis + 1) % 3, (axis + 2) % 3];
      // The axis that the grain runs along must not be the other one.
      if (next[grain === 'u' ? 1 : 0] === AXES[along]) next.reverse();
      // With grain 'u' and `along` 'y', the face +z starts as [x, y] and is reversed to [y, x], so
      // u climbs the board. On the two faces across the grain neither axis matches and the order
      // stays.
      const [uAxis, vAxis] = next;
      const first = this._count;
      for (const [cu, cv] of FACE_CORNERS) {
        corner[axis] = side * half[axis];
        corner[uAxis] = cu * half[uAxis];
        corner[vAxis] = cv * half[vAxis];
        place.fromArray(corner);
        direction.set(0, 0, 0).setComponent(axis, side);
        // u2 and v2 carry either a place in the signs or roughness and metalness, so a box with
        // `uv2Rect` drops its `params`.
        const [u2, v2] = uv2Rect ? boxSignUV(uv2Rect, face, corner[0] / width, corner[1] / height) : params;
        this._add(matrix, place, direction, {
          layer,
          color,
          u: (corner[uAxis] + half[uAxis]) / size + offU,
          v: -(corner[vAxis] + half[vAxis]) / size + offV,
          u2,
          v2,
        });
      }
      // u, v and the face's axis are right-handed when u comes next after that axis in the cycle
      // x, y, z. For +z with u = x, (0 - 2 + 3) % 3 = 1 and `side` is 1, so the corners already
      // run counterclockwise seen from outside. Reversed axes or a negative side each flip that,
      // and both together cancel out.
      const isOutside = ((uAxis - axis + 3) % 3 === 1) === side > 0;
      this._triangles(first, isOutside ? [0, 1, 2, 0, 2, 3] : [0, 2, 1, 0, 3, 2]);
    }
  }

  /**
   * Copies the vertices through the matrix and leaves the source as it was. The source needs
   * normals; without uv, u and v are 0 and `uv2FromUV` gives way to `params`.
   */
  geometry(source: BufferGeometry, matrix: Matrix4, look: GeometryLook = {}): void {
    const { layer = STALL_LAYERS.PLAIN, color = WHITE, params = [0.6, 0], uv2FromUV } = look;
    const { uvScale = [1, 1] } = look;
    const positions = source.getAttribute('position');
    const normals = source.getAttribute('normal');
    const uvs = source.hasAttribute('uv') ? source.getAttribute('uv') : undefined;
    const first = this._count;
    this._turn.getNormalMatrix(matrix);
    for (let i = 0; i < positions.count; i++) {
      place.fromBufferAttribute(positions, i);
      direction.fromBufferAttribute(normals, i);
      const u = uvs?.getX(i) ?? 0;
      const v = uvs?.getY(i) ?? 0;
      // Sign rects run from the top down while the geometry's v runs up, hence 1 - v.
      const [u2, v2] = uvs && uv2FromUV ? signUV(uv2FromUV, u, 1 - v) : params;
      this._add(matrix, place, direction, { layer, color, u: u * uvScale[0], v: v * uvScale[1], u2, v2 });
    }
    // Without an index every three vertices in a row are a triangle.
    this._triangles(first, source.index?.array ?? Array.from({ length: positions.count }, (_, i) => i));
  }

  /** A tube through the points. */
  rope(points: readonly Place[], radius = 0.009, color: Triple = HEMP, sides = 6): void {
    const line = points.map(toVector);
    const tangent = new Vector3();
    const side = new Vector3();
    const second = new Vector3();
    const start = this._count;
    let length = 0;
    line.forEach((point, i) => {
      // Clamped at both ends: the first point is its own `last`, which adds 0 to the length, and
      // an end's tangent follows its one neighbouring piece.
      const last = line[Math.max(i - 1, 0)];
      tangent.subVectors(line[Math.min(i + 1, line.length - 1)], last).normalize();
      length += point.distanceTo(last);
      // What was its side stays it, so that the rope doesn't twist in a bend.
      if (i === 0) side.crossVectors(tangent, Math.abs(tangent.y) > 0.9 ? EAST : UP);
      else side.addScaledVector(tangent, -side.dot(tangent));
      // A tangent of (0, 1, 0) has no cross product with UP, hence EAST above 0.9. At 0.9 the
      // product with UP is still sqrt(1 - 0.81) = 0.44 long, enough to normalize.
      side.normalize();
      second.crossVectors(tangent, side);
      // One vertex more than there are sides, because the seam needs both v = 0 and v = 1: six
      // sides make rings of seven.
      for (let k = 0; k <= sides; k++) {
        const angle = (k / sides) * 2 * Math.PI;
        direction.copy(side).multiplyScalar(Math.cos(angle)).addScaledVector(second, Math.sin(angle));
        place.copy(point).addScaledVector(direction, radius);
        this._push(place, direction, { layer: STALL_LAYERS.ROPE, color, u: length, v: k / sides });
      }
    });
    // The ends stay open, and a single point gives no triangles.
    for (let ring = 0; ring < line.length - 1; ring++) {
      for (let k = 0; k < sides; k++) {
        const n = start + ring * (sides + 1) + k;
        const m = n + sides + 1;
        this.idx.push(n, n + 1, m, n + 1, m + 1, m);
      }
    }
  }

  /** A rope laid down in turns, each smaller and higher than the one below it. */
  coil(x: number, y: number, z: number, radius = 0.2, turns = 5, ropeRadius = 0.012, color?: Triple): void {
    for (let turn = 0; turn < turns; turn++) {
      // A turn lies 1.6 rope radii further in and 1.3 higher than the last. That is sqrt(1.6² +
      // 1.3²) = 2.06 radii from centre to centre, so before the jitter neighbouring turns just
      // about touch.
      const ring = radius - 1.6 * turn * ropeRadius + this.jit(0.01);
      // The lowest turn's centre is one rope radius up, so `y` is the height of what the coil
      // rests on.
      const height = y + ropeRadius * (1 + 1.3 * turn);
      // The last of the 29 points repeats the first: each turn is a closed ring, not part of a
      // spiral, and 0.7 per turn keeps the joints from stacking up.
      const points = Array.from({ length: 29 }, (_, j) => {
        const angle = (j / 28) * 2 * Math.PI + 0.7 * turn;
        const sag = 0.003 * Math.sin(3 * angle + turn);
        return new Vector3(x + ring * Math.cos(angle), height + sag, z + ring * Math.sin(angle));
      });
      this.rope(points, ropeRadius, color);
    }
  }

  /** A sheet of corrugated iron, its ribs along z. `offset` says where on its texture it was cut out. */
  corrugated(width: number, depth: number, matrix: Matrix4, offset = 0, color: Triple = WHITE): void {
    // Eight columns for each rib, rounded up.
    const columns = Math.ceil((width / CORRUGATION_TILE) * CORRUGATION.ribs * 8);
    // The wave uses the same tile and `offset` as u below, so the modelled ribs move with the
    // texture wherever the sheet is cut.
    const heightAt = (x: number) => {
      const ribs = CORRUGATION.ribs * (x / CORRUGATION_TILE + offset);
      return CORRUGATION.amplitude * Math.cos(2 * Math.PI * ribs - CORRUGATION.phase);
    };
    this._turn.getNormalMatrix(matrix);
    // The sheet has no thickness: its underside repeats the same places with opposite normals,
    // reversed triangles and a fixed grey.
    for (const side of [1, -1]) {
      const first = this._count;
      for (const z of [-depth / 2, 0, depth / 2]) {
        for (let column = 0; column <= columns; column++) {
          const x = width * (column / columns - 0.5);
          const slope = (heightAt(x + 0.001) - heightAt(x - 0.001)) / 0.002;
          place.set(x, heightAt(x), z);
          direction.set(-slope, 1, 0).normalize().multiplyScalar(side);
          this._add(matrix, place, direction, {
            layer: STALL_LAYERS.TIN,
            color: side > 0 ? color : [0.8, 0.8, 0.8],
            u: x / CORRUGATION_TILE + offset,
            v: -z / CORRUGATION_TILE,
          });
        }
      }
      this._grid(first, 3, columns + 1, side < 0);
    }
  }

  /** A bed of crushed ice, whose rim sinks into its tray. */
  ice(width: number, depth: number, matrix: Matrix4, amplitude = 0.018): void {
    // All heights come first, because each normal needs those of its neighbours.
    const heights = Array.from({ length: ICE_ROWS * ICE_COLUMNS }, (_, i) => {
      const row = Math.floor(i / ICE_COLUMNS);
      const column = i % ICE_COLUMNS;
      const isRim = row % (ICE_ROWS - 1) === 0 || column % (ICE_COLUMNS - 1) === 0;
      const lump = 0.7 * this.rnd() + 0.3 * Math.sin(1.7 * column + 2.3 * row);
      // With the default amplitude a lump of 0.5 stands 0.009 high inside the bed and -0.0036 at
      // the rim.
      return lump * amplitude * (isRim ? -0.4 : 1);
    });
    // Clamped, so a rim vertex stands in for the neighbour it lacks.
    const heightAt = (row: number, column: number) =>
      heights[
        Math.min(Math.max(row, 0), ICE_ROWS - 1) * ICE_COLUMNS +
          Math.min(Math.max(column, 0), ICE_COLUMNS - 1)
      ];
    const stepX = width / (ICE_COLUMNS - 1);
    const stepZ = depth / (ICE_ROWS - 1);
    const first = this._count;
    this._turn.getNormalMatrix(matrix);
    for (let row = 0; row < ICE_ROWS; row++) {
      for (let column = 0; column < ICE_COLUMNS; column++) {
        const x = stepX * column - width / 2;
        const z = stepZ * row - depth / 2;
        const slopeX = (heightAt(row, column + 1) - heightAt(row, column - 1)) / (2 * stepX);
        const slopeZ = (heightAt(row + 1, column) - heightAt(row - 1, column)) / (2 * stepZ);
        place.set(x, heightAt(row, column), z);
        direction.set(-slopeX, 1, -slopeZ).normalize();
        this._add(matrix, place, direction, { layer: STALL_LAYERS.ICE, color: WHITE, u: x, v: z });
      }
    }
    this._grid(first, ICE_ROWS, ICE_COLUMNS);
  }

  /** Flat, facing +z. */
  disc(
    radius: number,
    matrix: Matrix4,
    { layer = STALL_LAYERS.DIAL, uv2Rect = [0, 0, 1, 1], color = WHITE }: BoxLook = {},
  ): void {
    const first = this._count;
    this._turn.getNormalMatrix(matrix);
    // k = -1 is the centre; 0 to 40 go round the rim, the last on top of the first so that the
    // circle closes.
    for (let k = -1; k <= 40; k++) {
      const angle = (k / 40) * 2 * Math.PI;
      const x = k < 0 ? 0 : Math.cos(angle);
      const y = k < 0 ? 0 : Math.sin(angle);
      const u = 0.5 + 0.5 * x;
      const v = 0.5 - 0.5 * y;
      const [u2, v2] = signUV(uv2Rect, u, v);
      this._add(matrix, place.set(radius * x, radius * y, 0), direction.set(0, 0, 1), {
        layer,
        color,
        u,
        v,
        u2,
        v2,
      });
      // Vertex k has the index first + k + 1, so this joins the centre, the previous rim vertex
      // and the one just added.
      if (k > 0) this.idx.push(first, first + k, first + k + 1);
    }
  }

  /** A copy of one of the bundle's props. */
  prop(name: string, matrix: Matrix4): void {
    const prop = this.bounds(name);
    if (!prop) throw new Error(`StallKit: no prop ${name}`);
    const { verts, index, info } = this.assets;
    const glass = splitLanternGlass(this.assets, name, prop);
    const first = this._count;
    this._turn.getNormalMatrix(matrix);
    for (let i = 0; i < prop.vCount; i++) {
      // Each vertex holds position at 0, normal at 3, uv at 6 and layer at 8. Where
      // `splitLanternGlass` gives a layer, it replaces the stored one.
      const at = (prop.vOff + i) * info.vertexFloats;
      this._add(matrix, place.fromArray(verts, at), direction.fromArray(verts, at + 3), {
        layer: STALL_LAYERS.PROP + (glass?.layers[i] ?? verts[at + 8]),
        color: WHITE,
        u: verts[at + 6],
        v: verts[at + 7],
        u2: glass?.paneUV[2 * i],
        v2: glass?.paneUV[2 * i + 1],
      });
    }
    // The bundle's indices count from the prop's own first vertex, so adding `first` is all they
    // need.
    this._triangles(first, index.subarray(prop.iOff, prop.iOff + prop.iCount));
  }

  /**
   * Undefined for a name that the bundle lacks; `prop` turns that into an error.
   */
  bounds(name: string): StallProp | undefined {
    return this.assets.info.props[name];
  }
}

function signUV([left, top, right, bottom]: SignRect, u: number, v: number): Pair {
  // v = 0 is the top: [0, 0.5, 1, 0.75] at u = 0.5 and v = 0.2 gives (0.5, 0.55).
  return [left + (right - left) * u, top + (bottom - top) * v];
}

/** The writing covers the face toward +z; the others have the colour of its corner. */
function boxSignUV(rect: SignRect, face: number, x: number, y: number): Pair {
  // x and y run from -0.5 to 0.5, so the upper left corner (-0.5, 0.5) becomes (0, 0), the rect's
  // left and top.
  return face === 4 ? signUV(rect, x + 0.5, 0.5 - y) : [rect[0] + 0.001, rect[1] + 0.001];
}
