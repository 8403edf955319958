import { Matrix4, Vector3, type Vector3Like, Vector4 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import type { WaterQuery } from '../../ocean/query/WaterQuery.ts';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { instancedQuads } from '../../render/shapes/instancedQuads.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import { SprayMaterial } from './SprayMaterial.ts';
import { type SprayEmitOptions, SprayRequests } from './SprayRequests.ts';
import sprayCode from './spray.wgsl?raw';
import sprayBodyCode from './sprayBody.wgsl?raw';
import sprayCommonCode from './sprayCommon.wgsl?raw';
import { SprayKind, sprayKindFunctions } from './sprayKinds.ts';
import sprayUpdateCode from './sprayUpdate.wgsl?raw';

export type { SprayEmitOptions } from './SprayRequests.ts';
export { SprayKind } from './sprayKinds.ts';

export interface SprayParticlesOptions {
  query: Pick<WaterQuery, 'module'>;
  /** The open sea has none. */
  terrain?: { readonly module: ShaderModule };
  /** The opaque scene, into which spray fades softly. */
  sceneCopy: RenderTarget;
  clouds?: Pick<CloudRenderer, 'shadowModule'>;
  /** Slots for spray that shaders throw; a power of two. */
  gpuCapacity?: number;
  /** Slots for spray that `emit` throws. */
  cpuCapacity?: number;
}

/**
 * A hull that spray can't enter, in its own frame: x across, y up from the waterline, z to the bow. The outline
 * runs straight to the shoulder and closes at the stem; a box stands for the cabin.
 */
export interface SprayBodyShape {
  /** z of the transom. */
  zAft: number;
  /** At the sheer: z where the bow begins and ends, and half the breadth. */
  zShoulder: number;
  zStem: number;
  halfBeam: number;
  /** The same at the waterline. */
  wlShoulder: number;
  wlStem: number;
  wlHalfBeam: number;
  /** Height of the sheer at the transom and at the stem. */
  ySheerAft: number;
  ySheerStem: number;
  yBottom: number;
  boxMin: Vector3Like;
  boxMax: Vector3Like;
}

function createParams() {
  return new UniformBlock(
    'SprayParams',
    {
      frameSeed: ['u32', 0],
      /** The run of slots that this frame's requests fill. */
      cpuStart: ['u32', 0],
      cpuCount: ['u32', 0],
      reqCount: ['u32', 0],
      bodyMat: ['mat4x4f', new Matrix4()],
      bodyInv: ['mat4x4f', new Matrix4()],
      bodyVel: ['vec3f', new Vector3()],
      bodyOn: ['f32', 0],
      bodyHull: ['vec4f', new Vector4(0, 0, 1, 0)],
      bodyHullWL: ['vec4f', new Vector4(0, 1, 0, 0)],
      bodySheer: ['vec4f', new Vector4(0, 0, -1, 0)],
      bodyBoxMin: ['vec3f', new Vector3()],
      bodyBoxMax: ['vec3f', new Vector3()],
    },
    { label: 'spray params' },
  );
}

/**
 * All the water that flies: drops, mist, strands and white clouds. The game asks for it with `emit`; shaders
 * that include `module` throw it themselves. Partners are set before the first frame.
 */
export class SprayParticles {
  /** Slots that shaders fill, and those that `emit` fills, which follow them. */
  readonly NG: number;
  readonly NC: number;
  readonly mesh: SceneMesh;
  readonly params: SprayMaterial['params'];
  readonly uniforms = createParams();
  /** The WGSL module `spray`. */
  readonly module: ShaderModule;
  /** Slots that shaders have ever taken. */
  readonly head = new StorageBuffer({ label: 'sprayHead', count: 1, type: 'atomic<u32>' });
  /** Position and age; velocity and radius; kind, life, height of the water below, seed. */
  readonly positions: StorageBuffer;
  readonly velocities: StorageBuffer;
  readonly infos: StorageBuffer;

  /** Takes the drops that fall into the water, as foam. */
  shoreSim: { readonly depositModule?: ShaderModule } | undefined;

  private readonly _requests: SprayRequests;
  private readonly _requestBuffer: StorageBuffer;
  private readonly _material: SprayMaterial;
  private _cpuHead = 0;
  private _frames = 0;
  private _kernel: ComputeKernel | undefined;

  constructor(private readonly _options: SprayParticlesOptions) {
    const { gpuCapacity = 32768, cpuCapacity = 8192, sceneCopy, clouds } = _options;
    if (gpuCapacity & (gpuCapacity - 1))
      throw new Error('SprayParticles: gpuCapacity must be a power of two');
    this.NG = gpuCapacity;
    this.NC = cpuCapacity;
    const count = gpuCapacity + cpuCapacity;
    this.positions = new StorageBuffer({ label: 'sprayPos', count });
    this.velocities = new StorageBuffer({ label: 'sprayVel', count });
    this.infos = new StorageBuffer({ label: 'sprayInfo', count });
    this._requests = new SprayRequests(cpuCapacity);
    this._requestBuffer = new StorageBuffer({ label: 'sprayReq', count: this._requests.floats.length / 4 });

    const common = new ShaderModule({
      name: 'sprayCommon',
      deps: [commonModule],
      code: `${Object.entries(SprayKind)
        .map(([name, kind]) => `const SPRAY_${name} = ${kind}.0;`)
        .join('\n')}\n${sprayCommonCode}\n${sprayKindFunctions}`,
    });
    this.module = this._createModule(common);
    this._material = new SprayMaterial({ common, particles: this, sceneCopy, clouds });
    this.params = this._material.params;
    this.mesh = createMesh(count, this._material);
  }

  /** Defines `breakersSprayShadow`, the shade of the wave that threw a particle. */
  get waveShadow(): ShaderModule | undefined {
    return this._material.waveShadow;
  }
  set waveShadow(module: ShaderModule | undefined) {
    this._material.waveShadow = module;
  }

  /** Requests that wait for the next `update`; each frame has room for 32. */
  get nReq(): number {
    return this._requests.count;
  }

  /** Throws `count` particles of radius `size` (m) from a point with a velocity (m/s). */
  emit(
    from: Vector3Like,
    velocity: Vector3Like,
    count: number,
    size = 0.04,
    kind: SprayKind = SprayKind.DROPLET,
    options: SprayEmitOptions = {},
  ) {
    this._requests.add(from, velocity, count, size, kind, options);
  }

  /** Throws `count` particles from each stretch between two points; each may have a velocity of its own. */
  emitAlongPoints(
    points: readonly Vector3Like[],
    velocity: Vector3Like | readonly Vector3Like[],
    count: number,
    size = 0.04,
    kind: SprayKind = SprayKind.DROPLET,
    options: SprayEmitOptions = {},
  ) {
    for (let i = 0; i + 1 < points.length; i++) {
      const own = 'x' in velocity ? velocity : velocity[i];
      this._requests.add(points[i], own, count, size, kind, options, points[i + 1]);
    }
  }

  setBodyShape(shape: SprayBodyShape) {
    const { bodyHull, bodyHullWL, bodySheer, bodyBoxMin, bodyBoxMax } = this.uniforms.fields;
    bodyHull.value.set(shape.zAft, shape.zShoulder, shape.zStem, shape.halfBeam);
    bodyHullWL.value.set(shape.wlShoulder, shape.wlStem, shape.wlHalfBeam, 0);
    bodySheer.value.set(shape.ySheerAft, shape.ySheerStem, shape.yBottom, 0);
    bodyBoxMin.value.copy(shape.boxMin);
    bodyBoxMax.value.copy(shape.boxMax);
  }

  /** Where the body is and how fast it moves; without a matrix, spray flies freely. */
  setBody(matrix: Matrix4 | null | undefined, velocity: Vector3Like) {
    const { bodyMat, bodyInv, bodyVel, bodyOn } = this.uniforms.fields;
    bodyOn.value = matrix ? 1 : 0;
    if (!matrix) return;
    bodyMat.value.copy(matrix);
    bodyInv.value.copy(matrix).invert();
    bodyVel.value.copy(velocity);
  }

  /** Once a frame, after all shaders that throw spray. */
  update() {
    this._kernel ??= this._createKernel();
    const { frameSeed, cpuStart, cpuCount, reqCount } = this.uniforms.fields;
    const { floats, count, particles } = this._requests;
    cpuStart.value = this._cpuHead;
    cpuCount.value = particles;
    reqCount.value = count;
    this._cpuHead = (this._cpuHead + particles) % this.NC;
    if (count > 0) this._requestBuffer.write(floats);
    frameSeed.value = ++this._frames >>> 0;
    this._kernel.dispatch(this._kernel.groups(this.NG + this.NC));
    this._requests.clear();
  }

  private _createModule(common: ShaderModule): ShaderModule {
    const { NG, NC } = this;
    return new ShaderModule({
      name: 'spray',
      deps: [common],
      uniforms: this.uniforms,
      bindings: {
        sprayPos: { storage: this.positions, access: 'read_write' },
        sprayVel: { storage: this.velocities, access: 'read_write' },
        sprayInfo: { storage: this.infos, access: 'read_write' },
        sprayHead: { storage: this.head, access: 'read_write' },
      },
      code: `const SPRAY_NG = ${NG}u;\nconst SPRAY_NC = ${NC}u;\nconst SPRAY_N = ${NG + NC}u;\n${sprayCode}`,
    });
  }

  private _createKernel(): ComputeKernel {
    const { terrain, query } = this._options;
    const deposit = this.shoreSim?.depositModule;
    const ground = terrain ? 'terrainHeightAt(xz)' : '-500.0';
    return new ComputeKernel({
      label: 'Spray Update',
      modules: [this.module, query.module, terrain?.module, deposit],
      bindings: { sprayReq: { storage: this._requestBuffer } },
      defines: { DEPOSIT: !!deposit },
      code: `fn sprayGroundAt(xz: vec2f) -> f32 { return ${ground}; }\n${sprayBodyCode}\n${sprayUpdateCode}`,
    });
  }
}

/** One quad for every slot; the dead ones collapse. */
function createMesh(count: number, material: SprayMaterial): SceneMesh {
  const mesh = new SceneMesh(instancedQuads(count), material);
  mesh.name = 'Spray';
  mesh.frustumCulled = false;
  mesh.renderOrder = 20;
  mesh.layers.set(RenderLayer.TRANSPARENT);
  return mesh;
}
