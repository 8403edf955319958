import type { PerspectiveCamera, Vector2, Vector3 } from 'three';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';

/** What the sky, the materials and the post-processing know of the clouds. */
export interface CloudRenderer {
  /** The WGSL module `clouds`: how they look in a direction, and their shadow. */
  readonly module: ShaderModule;
  /** The WGSL module `cloudsShadow` alone. */
  readonly shadowModule: ShaderModule;
  /** Resolves when the renderer may draw; missing when it may at once. */
  readonly ready?: Promise<void>;
  /** Cloud cover, 0 to 1. */
  readonly coverage: { value: number };
  /** Amount of high ice cloud, 0 to 1, where the renderer has any. */
  readonly cirrus?: { value: number };
  /** The render scale, which the clouds' own targets follow. */
  resolutionScale: number;
  /** Replaces the size of the canvas. */
  outputSize: { x: number; y: number } | null;

  /** The main view's clouds, for the camera that `viewCam` describes while `viewValid` is 1. */
  readonly viewTex: GpuTexture;
  /** Clouds in every direction, coarser. */
  readonly panorama: GpuTexture;
  /** The share of sunlight that reaches the sea. */
  readonly shadowMap: GpuTexture;
  readonly viewCam: CloudViewCamera;
  readonly viewValid: UniformHandle<number>;
  readonly shadowCenter: UniformHandle<Vector2>;
  readonly shadowSize: UniformHandle<number>;
  readonly shadowStrength: UniformHandle<number>;

  /** Moves the clouds on and draws them for this frame. */
  update(dt: number, camera: PerspectiveCamera): void;
  /** The next frame starts without the picture of the last ones. */
  resetHistory(): void;
  /** As `resetHistory`, and the panorama and the shadows are drawn anew at once. */
  invalidate(): void;
}

export interface CloudViewCamera {
  right: UniformHandle<Vector3>;
  up: UniformHandle<Vector3>;
  fwd: UniformHandle<Vector3>;
  /** Tangents of half the view's angles. */
  tan: UniformHandle<Vector2>;
}
