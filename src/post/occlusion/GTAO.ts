import { Matrix4 } from 'three';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { frameBlock } from '../../gpu/frameBlock.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import code from './gtao.wgsl?raw';

/** Turns of the pattern from frame to frame (radians), which the temporal anti-aliasing averages. */
const ROTATIONS = [60, 300, 180, 240, 120, 0].map(turn => turn / 360);
const OFFSETS = [0, 0.5, 0.25, 0.75];
/** Directions in which each pixel looks around, and steps on either side. */
const DIRECTIONS = 3;
const STEPS = 4;

/**
 * Ground-truth ambient occlusion: how much of the sky above its surface each pixel sees past what stands near
 * it. Along a few slices it finds the horizons on both sides; the light between them follows in closed form.
 */
export class GTAO {
  readonly uniforms = new UniformBlock(
    'GTAOParams',
    {
      /** With this frame's jitter. */
      proj: ['mat4x4f', new Matrix4()],
      invProj: ['mat4x4f', new Matrix4()],
      /** How far things cast their shade (m). */
      radius: ['f32', 2.2],
      /** What lies so much nearer or deeper than a point casts no shade on it (m). */
      thickness: ['f32', 2],
      /** Exponent of the visibility. */
      scale: ['f32', 1.6],
      temporalDirection: ['f32', 0],
      temporalOffset: ['f32', 0],
    },
    { label: 'gtao' },
  );
  /** 1 sees the whole sky. */
  readonly target = new RenderTarget(1, 1, { label: 'GTAO.AO', colors: ['r8unorm'] });
  private readonly _depth: GpuTexture;
  private _pass: FullscreenPass | undefined;
  private _frame = 0;

  /** The depth is reversed; where it is negative or 0, nothing is shaded. */
  constructor(depth: GpuTexture) {
    this._depth = depth;
  }

  build() {
    this._pass ??= new FullscreenPass({
      label: 'GTAO',
      bindings: { gtao: { uniform: this.uniforms }, gtaoDepth: { texture: this._depth } },
      code: `const GTAO_DIRECTIONS = ${DIRECTIONS};\nconst GTAO_STEPS = ${STEPS};\n${code}`,
      colorFormats: this.target.formats,
    });
  }

  render() {
    const { proj, invProj, temporalDirection, temporalOffset } = this.uniforms.fields;
    const { jitter, proj: plainProj } = frameBlock.fields;
    temporalDirection.value = ROTATIONS[this._frame % ROTATIONS.length];
    temporalOffset.value = OFFSETS[this._frame % OFFSETS.length];
    this._frame++;
    proj.value.makeTranslation(jitter.value.x, jitter.value.y, 0).multiply(plainProj.value);
    invProj.value.copy(proj.value).invert();
    this._pass?.render({ colorViews: this.target.textures });
  }
}
