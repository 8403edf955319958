import { Color, PlaneGeometry, SRGBColorSpace } from 'three';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { groundPalette } from '../../terrain/groundPalettes.ts';

/** Metres to the edge. */
const REACH = 20_000;
const CELLS = 48;

const SURFACE = `
  let footprint = length(fwidth(in.P.xz));
  let drifts = perlin2(in.P.xz * 0.35);
  let grain = perlin2(in.P.xz * 90.0) * (1.0 - smoothstep(0.002, 0.008, footprint));
  s.albedo *= 1.0 + 0.08 * drifts + 0.14 * grain;
`;

/** Flat dry sand as far as one sees: it takes shadows and gives the eye a measure. */
export function createSandPlane(): SceneMesh {
  const material = sceneMaterial({
    name: 'sand plane',
    color: new Color().setRGB(...groundPalette.drySand, SRGBColorSpace),
    roughness: 0.95,
    surface: SURFACE,
  });
  const plane = new SceneMesh(createPlane(), material);
  plane.staticVelocity = true;
  return plane;
}

/** With small cells in the middle: the depth of huge triangles is too coarse for what stands on them. */
function createPlane(): PlaneGeometry {
  const plane = new PlaneGeometry(2, 2, CELLS, CELLS);
  plane.rotateX(-Math.PI / 2);
  const { position } = plane.attributes;
  for (let i = 0; i < position.count; i++) {
    position.setX(i, REACH * position.getX(i) ** 5);
    position.setZ(i, REACH * position.getZ(i) ** 5);
  }
  return plane;
}
