import { type BufferGeometry, Group, Matrix4, OrthographicCamera } from 'three';
import { createViewFrameBlock, type FrameBlock, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import type { Material } from '../../render/materials/Material.ts';
import { SceneInstancedMesh } from '../../render/SceneMesh.ts';
import type { CrownBounds } from './crownBounds.ts';
import type { ImpostorBakeMaterials } from './impostorBakeMaterials.ts';
import { octDecode, viewBasis } from './octahedron.ts';

/** Each crown is pictured from 6 by 6 directions over the upper hemisphere. */
const FRAMES = 6;
/** Pixels a side of one picture. */
export const IMPOSTOR_CELL_SIZE = 128;

/** Crowns of one kind of plant, which share their bounds. */
export interface CrownGroup extends CrownBounds {
  variants: readonly BufferGeometry[];
}

export interface AtlasGroup extends CrownGroup {
  /** The number of its first variant in the atlas. */
  variantBase: number;
}

/** Depth 1 near the crown's viewer, as in every scene pass. */
class BakeCamera extends OrthographicCamera {
  override get reversedDepth(): boolean {
    return true;
  }
}

/** Pictures of all crowns from all sides, taken once: what trees and shrubs are from afar. */
export class ImpostorAtlas {
  readonly groups: readonly AtlasGroup[];
  readonly variantCount: number;
  readonly width: number;
  readonly height = FRAMES * IMPOSTOR_CELL_SIZE;
  /** Brightness, leaf or bark, the card's random number, coverage. */
  readonly colors: GpuTexture;
  /** Normal and exposure. */
  readonly normals: GpuTexture;
  readonly depth: GpuTexture;
  baked = false;
  private readonly _materials: ImpostorBakeMaterials;

  constructor(groups: readonly CrownGroup[], bakeMaterials: ImpostorBakeMaterials) {
    let count = 0;
    this.groups = groups.map(group => {
      const variantBase = count;
      count += group.variants.length;
      return { ...group, variantBase };
    });
    this.variantCount = count;
    this.width = count * this.height;
    this._materials = bakeMaterials;
    this.colors = this._createTarget('vegImpostorA');
    this.normals = this._createTarget('vegImpostorB');
    this.depth = new GpuTexture({
      label: 'vegImpostorDepth',
      width: this.width,
      height: this.height,
      format: 'depth32float',
      usage: ['render'],
    });
  }

  /** Takes all pictures, with pipelines compiled on the spot. */
  bake() {
    const renderer = new MeshRenderer();
    const views = this.groups.map((group, i) => this._aim(group, i));
    const passes = [
      [this.colors, this._materials.albedo],
      [this.normals, this._materials.normal],
    ] as const;
    for (const [target, material] of passes) {
      for (const [i, group] of this.groups.entries()) {
        renderer.render(this._placeCrowns(group, material), {
          kind: 'color',
          label: 'veg impostor bake',
          ...views[i],
          colorViews: [target.view({ baseMipLevel: 0, mipLevelCount: 1 })],
          colorFormats: BAKE_FORMATS,
          clearColors: [i === 0 ? [0, 0, 0, 0] : null],
          depthView: this.depth.view(),
          depthFormat: 'depth32float',
          clearDepth: 0,
        });
      }
      generateMipmaps(target);
    }
    this.baked = true;
  }

  dispose() {
    this.colors.destroy();
    this.normals.destroy();
    this.depth.destroy();
  }

  /** A view of the whole atlas in which a picture is as wide as the crown, whatever its size. */
  private _aim({ radius }: AtlasGroup, index: number): { camera: BakeCamera; frameBlock: FrameBlock } {
    const cell = 2 * radius;
    const camera = new BakeCamera(
      0,
      this.variantCount * FRAMES * cell,
      FRAMES * cell,
      0,
      0.1,
      6 * radius + 10,
    );
    camera.position.z = 3 * radius + 2;
    const block = createViewFrameBlock(`vegImpostorBake${index}`);
    writeCameraUniforms(camera, this.width, this.height, { block });
    return { camera, frameBlock: block };
  }

  private _placeCrowns(group: AtlasGroup, material: Material): Group {
    const crowns = new Group();
    for (const [i, geometry] of group.variants.entries()) {
      const mesh = new SceneInstancedMesh(geometry, material, FRAMES * FRAMES);
      frameMatrices(group, i).forEach((matrix, frame) => {
        mesh.setMatrixAt(frame, matrix);
      });
      mesh.frustumCulled = false;
      crowns.add(mesh);
    }
    return crowns;
  }

  private _createTarget(label: string): GpuTexture {
    return new GpuTexture({
      label,
      width: this.width,
      height: this.height,
      mips: true,
      usage: ['sample', 'render', 'copySrc', 'copyDst'],
    });
  }
}

const BAKE_FORMATS: readonly GPUTextureFormat[] = ['rgba8unorm'];

/** Turns a crown to each direction and moves it into that direction's cell. */
function frameMatrices({ center, radius, variantBase }: AtlasGroup, variant: number): Matrix4[] {
  const cell = 2 * radius;
  const matrices: Matrix4[] = [];
  for (let j = 0; j < FRAMES; j++) {
    for (let i = 0; i < FRAMES; i++) {
      const d = octDecode((2 * i) / (FRAMES - 1) - 1, (2 * j) / (FRAMES - 1) - 1);
      const { right, up } = viewBasis(d);
      const x = ((variantBase + variant) * FRAMES + i + 0.5) * cell - center.dot(right);
      const y = (j + 0.5) * cell - center.dot(up);
      const z = -center.dot(d);
      matrices.push(
        new Matrix4().set(right.x, right.y, right.z, x, up.x, up.y, up.z, y, d.x, d.y, d.z, z, 0, 0, 0, 1),
      );
    }
  }
  return matrices;
}
