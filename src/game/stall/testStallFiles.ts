/*
 * Supplies stall props made of boxes to tests, either as packed data or through a faked asset
 * host. Each prop's boxes go into one shared vertex list and one shared index list, and a table
 * records where each prop begins. The host side packs these once, then stubs two globals: the
 * first answers a url with bytes, the second turns an image's bytes into pixels. The stubs stay in
 * place until the test removes them.
 */
import type { BufferGeometry } from 'three';
import { BoxGeometry, Matrix4 } from 'three';
import { vi } from 'vitest';
import type { StallProp, StallProps } from './StallKit.ts';

/** The props that the stalls are furnished with; a lantern has four panes between its floor and its roof. */
const NAMES = [
  'wooden_crate_02',
  'wooden_crate_01',
  'wooden_bucket_01',
  'fish_knife',
  'wooden_cutting_board',
  'lifebuoy',
  'wooden_lantern_01',
  'fishermans_hat',
  'WoodenTable_03',
  'metal_jerrycan_green',
  'plastic_jerrycan',
  'life_jacket',
  'metal_toolbox',
  'wooden_display_shelves_01',
];
/**
 * A vertex carries an index into this list, so the order matters: `FRAME` picks the first lantern
 * entry, and props other than the lantern use 0.
 */
const LAYERS = ['crate', 'table', 'wooden_lantern_01_0', 'wooden_lantern_01_1'];
const FRAME = 2;

const plate = (width: number, height: number, depth: number, x: number, y: number, z: number) =>
  new BoxGeometry(width, height, depth).applyMatrix4(new Matrix4().makeTranslation(x, y, z));

/**
 * The floor ends at 0.04 and the roof begins at 0.3. Panes and strut span 0.06 to 0.28, so they
 * touch neither.
 */
const lantern = () => [
  plate(0.2, 0.04, 0.2, 0, 0.02, 0),
  plate(0.2, 0.2, 0.2, 0, 0.4, 0),
  // A strut is as tall as a pane, but thicker.
  plate(0.02, 0.22, 0.02, 0.08, 0.17, 0.08),
  ...[-0.07, 0.07].flatMap(at => [
    plate(0.004, 0.22, 0.1, at, 0.17, 0),
    plate(0.1, 0.22, 0.004, 0, 0.17, at),
  ]),
];

/** Plain boxes in place of the props. */
export function plainProps(): StallProps {
  const vertices: number[] = [];
  const indices: number[] = [];
  const props: Record<string, StallProp> = {};
  for (const name of NAMES) {
    const isLantern = name === 'wooden_lantern_01';
    const parts = isLantern ? lantern() : [plate(0.4, 1.5, 0.4, 0, 0.75, 0)];
    // Nine floats make a vertex. A box has 24 vertices and 36 indices, so the second prop starts
    // at vertex 24 and index 36.
    const vOff = vertices.length / 9;
    const iOff = indices.length;
    // The count is taken before the part is added. Indices thus start at 0 for each prop, and
    // whoever draws one must add its `vOff`.
    for (const part of parts) addPart(part, vertices.length / 9 - vOff, isLantern ? FRAME : 0);
    const counts = { vCount: vertices.length / 9 - vOff, iCount: indices.length - iOff };
    props[name] = { vOff, iOff, ...counts, min: [-0.2, 0, -0.2], max: [0.2, 1.5, 0.2] };
  }
  function addPart({ attributes, index }: BufferGeometry, first: number, layer: number) {
    const { position, normal, uv } = attributes;
    for (let i = 0; i < position.count; i++) {
      for (const attribute of [position, normal]) {
        vertices.push(attribute.getX(i), attribute.getY(i), attribute.getZ(i));
      }
      vertices.push(uv.getX(i), uv.getY(i), layer);
    }
    for (const corner of index?.array ?? []) indices.push(first + corner);
  }
  const info = {
    vertexFloats: 9,
    vertexCount: vertices.length / 9,
    indexCount: indices.length,
    indexByteOffset: 4 * vertices.length,
    layers: LAYERS,
    props,
  };
  return { info, verts: new Float32Array(vertices), index: new Uint32Array(indices) };
}

/**
 * Lets the page's host serve the stalls' files, all images `size` pixels wide but for one. Returns the urls in
 * the order in which they are asked for.
 */
export function serveStallFiles(special: { url: string; size?: number }): string[] {
  const { info, verts, index } = plainProps();
  // Still empty when it is returned; it grows with each request, failed ones included.
  const asked: string[] = [];
  const files: Record<string, () => ArrayBuffer> = {
    'props.json': () => new TextEncoder().encode(JSON.stringify(info)).buffer,
    'props.bin': () =>
      new Uint8Array([...new Uint8Array(verts.buffer), ...new Uint8Array(index.buffer)]).buffer,
  };
  vi.stubGlobal('__assetFile', async (url: string) => {
    asked.push(url);
    const name = url.replace('./models/props/', '');
    if (name === special.url && !special.size) throw new Error(`no ${name}`);
    // An image file is a single byte, its width, which the image stub reads back. Widths above 255
    // would wrap.
    return files[name]?.() ?? new Uint8Array([name === special.url ? (special.size ?? 1) : 1]).buffer;
  });
  vi.stubGlobal('__assetImage', ([size]: Uint8Array) => ({
    width: size,
    height: size,
    data: new Uint8Array(4 * size * size),
  }));
  return asked;
}
