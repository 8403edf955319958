import { BoxGeometry, Vector3 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import type { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import code from './flames.wgsl?raw';

/** The space that flames can reach, over the middle of the pit. */
const LOWEST = new Vector3(-0.34, 0, -0.34);
const HIGHEST = new Vector3(0.34, 1.1, 0.34);
/** Metres per second at which they rise. */
const RISE = 1.3;

const OUTPUT = `
  (*r).color = fireColor(in.vs.vLocal, in.P, in.V, in.pixel);
  (*r).velocity += vec4f(flameRestlessness((*r).color.a), 0.0, 0.0);
`;

const vec3 = ({ x, y, z }: Vector3) => `vec3f(${[x, y, z].map(wgslFloat).join(', ')})`;

/** A wood fire: burning gas in a box that the eye looks through, and the glow on the coals below it. */
export class Flames {
  readonly mesh: SceneMesh;
  private readonly _material: Material;

  /** The copy of the scene tells where the flames end at logs and stones. */
  constructor(sceneCopy: RenderTarget) {
    this._material = new Material({
      name: 'flames',
      lit: false,
      transparent: true,
      blending: 'premultiplied',
      modules: [
        new ShaderModule({
          name: 'flames',
          deps: [commonModule],
          code: `const FLAME_BOX_MIN = ${vec3(LOWEST)};
const FLAME_BOX_MAX = ${vec3(HIGHEST)};
const FLAME_RISE = ${wgslFloat(RISE)};
${code}`,
        }),
      ],
      uniforms: { vigour: ['f32', 1] },
      textures: { flameSceneDepth: () => sceneCopy.depth },
      varyings: { vLocal: 'vec3f' },
      // What the eye follows is the rising gas, not the box.
      vertex: 'o.vLocal = v.position;\nv.prevWorldOffset = vec3f(0.0, -FLAME_RISE * frame.dt, 0.0);',
      output: OUTPUT,
    });
    this._material.lightingHooks = false;
    const size = HIGHEST.clone().sub(LOWEST);
    const middle = HIGHEST.clone().add(LOWEST).multiplyScalar(0.5);
    const box = new BoxGeometry(size.x, size.y, size.z).translate(middle.x, middle.y, middle.z);
    this.mesh = new SceneMesh(box, this._material);
    this.mesh.name = 'Flames';
    this.mesh.staticVelocity = true;
    this.mesh.layers.set(RenderLayer.TRANSPARENT);
    // Over the sea, which hides what was drawn before it.
    this.mesh.renderOrder = 15;
  }

  /** Vigour wavers about 1. */
  update(vigour: number) {
    this._material.set('vigour', vigour);
  }
}
