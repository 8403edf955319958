import { Matrix4, Vector2 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { frameBlock } from '../../gpu/frameBlock.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule, type Source } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock, type UniformHandle } from '../../gpu/UniformBlock.ts';
import applyCode from './motionBlur.wgsl?raw';
import commonCode from './motionBlurCommon.wgsl?raw';
import neighborsCode from './motionBlurNeighbors.wgsl?raw';
import tilesCode from './motionBlurTiles.wgsl?raw';

export interface MotionBlurOptions {
  /** What each pixel of the scene moved since the last frame, in texture coordinates. */
  velocityTexture: GpuTexture;
  /** The scene's final depth: reversed, 0 in the sky. */
  depthTexture: GpuTexture;
  /** The picture to blur. */
  color: Source<GpuTexture>;
}

/** Side of a tile in pixels of the output, and the length to which half a streak is cut. */
const TILE = 20;
/** Enough for 8000 × 4480 pixels. */
const MAX_TILES = { x: 400, y: 224 };
/** The noise begins anew after so many frames. */
const NOISE_LENGTH = 64;

const CONSTANTS = `const MB_TILE: f32 = ${TILE}.0;\nconst MB_MAX_TILES_X: u32 = ${MAX_TILES.x}u;\n`;

function createParams() {
  return new UniformBlock(
    'MotionBlurParams',
    {
      /** From this frame's clip space to the last one's. */
      skyReproj: ['mat4x4f', new Matrix4()],
      outSize: ['vec2f', new Vector2(1, 1)],
      tileCount: ['vec2f', new Vector2(1, 1)],
      /** Share of the frame's time for which the shutter is open. */
      shutter: ['f32', 0.5],
      frameIndex: ['f32', 0],
    },
    { label: 'motionBlur' },
  );
}

function createTileBuffer(label: string): StorageBuffer {
  return new StorageBuffer({ label, count: MAX_TILES.x * MAX_TILES.y });
}

/**
 * Streaks along the way that each pixel moves while the shutter is open. Small tiles of the picture find the
 * longest motion that may reach them; where nothing moves the picture stays as it is.
 */
export class MotionBlur {
  readonly uniforms = createParams();
  readonly shutter: UniformHandle<number> = this.uniforms.fields.shutter;
  /** Of each tile: its longest half streak (pixels), the length of that and of its shortest. */
  readonly tileMax = createTileBuffer('mbTileMax');
  /** The same of each tile with those around it. */
  readonly neighborMax = createTileBuffer('mbNeighborMax');
  readonly tileKernel: ComputeKernel;
  readonly neighborKernel: ComputeKernel;
  /** The WGSL module `motionBlur` with `mbApply(sharpColor, uv)`. */
  readonly module: ShaderModule;

  constructor({ velocityTexture, depthTexture, color }: MotionBlurOptions) {
    const motion = new ShaderModule({
      name: 'motionBlurCommon',
      deps: [commonModule],
      bindings: {
        mbParams: { uniform: this.uniforms },
        mbVelocity: { texture: velocityTexture },
        mbDepth: { texture: depthTexture },
      },
      code: CONSTANTS + commonCode,
    });
    this.module = new ShaderModule({
      name: 'motionBlur',
      deps: [motion],
      bindings: { mbColor: { texture: color }, mbNeighborMax: { storage: this.neighborMax } },
      code: applyCode,
    });
    this.tileKernel = new ComputeKernel({
      label: 'Motion Blur Tiles',
      modules: [motion],
      bindings: { mbTileMax: { storage: this.tileMax, access: 'read_write' } },
      code: tilesCode,
      // Each thread takes two by two pixels.
      workgroupSize: [TILE / 2, TILE / 2],
    });
    this.neighborKernel = new ComputeKernel({
      label: 'Motion Blur Neighbourhood',
      modules: [motion],
      bindings: {
        mbTileMax: { storage: this.tileMax },
        mbNeighborMax: { storage: this.neighborMax, access: 'read_write' },
      },
      code: neighborsCode,
      workgroupSize: [8, 8],
    });
  }

  /** Measures the motion for an output of this size. */
  compute(width: number, height: number) {
    const { skyReproj, outSize, tileCount, shutter, frameIndex } = this.uniforms.fields;
    if (shutter.value <= 0) return;
    const { viewProjNoJitter, prevViewProjNoJitter } = frameBlock.fields;
    skyReproj.value.copy(viewProjNoJitter.value).invert().premultiply(prevViewProjNoJitter.value);
    const tilesX = Math.min(MAX_TILES.x, Math.ceil(width / TILE));
    const tilesY = Math.min(MAX_TILES.y, Math.ceil(height / TILE));
    outSize.value.set(width, height);
    tileCount.value.set(tilesX, tilesY);
    frameIndex.value = (frameIndex.value + 1) % NOISE_LENGTH;
    this.tileKernel.dispatch([tilesX, tilesY]);
    this.neighborKernel.dispatch(this.neighborKernel.groups(tilesX, tilesY));
  }
}
