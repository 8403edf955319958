/*
 * Allocates the village's textures when constructed and records the compute work that fills them
 * when `bake` is called. Materials can therefore bind the textures before they hold anything. A
 * first kernel runs a set's pattern and writes its colours, its height field or both. For sets
 * with relief a second kernel reads that field and writes normals, roughness and occlusion. The
 * finished textures then get their mipmaps, and the height fields are destroyed after the submit.
 */
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { generateMipmaps } from '../gpu/generateMipmaps.ts';
import { bakeDeriveCode } from './bake/bakeDeriveCode.ts';
import bakeFields from './bake/bakeFields.wgsl?raw';
import { villageBakeNoise } from './bake/villageBakeNoise.ts';
import { type VillageBakeSet, type VillageTextureName, villageBakeSets } from './bake/villageBakeSets.ts';

export type VillageTextures = Readonly<Record<VillageTextureName, GpuTexture>>;

/** One set with its textures. */
interface BakeJob {
  readonly set: VillageBakeSet;
  /** Height, roughness and occlusion; gone once the set is baked. */
  fields?: GpuTexture;
  /**
   * Absent for a set without `out`, such as `paint`, which has relief alone.
   */
  readonly albedo?: GpuTexture;
  /**
   * Absent for sets without relief: `grime`, `rope` and `net`.
   */
  readonly nra?: GpuTexture;
}

interface BakeKernels {
  readonly fields: ComputeKernel;
  readonly derive?: ComputeKernel;
}

/** Draws the surfaces of the village, which has no image files, into tileable textures, once. */
export class VillageTextureBaker {
  readonly textures: VillageTextures;
  readonly jobs: readonly BakeJob[];
  baked = false;
  private _kernels: readonly BakeKernels[] | undefined;

  constructor() {
    this.jobs = villageBakeSets.map(createJob);
    // Each texture's label is the `VillageTextureName` it was made for, which is what makes the
    // cast hold.
    this.textures = Object.fromEntries(
      this.jobs.flatMap(({ albedo, nra }) =>
        [albedo, nra].flatMap(texture => (texture ? [[texture.label, texture]] : [])),
      ),
    ) as VillageTextures;
    // They compile beside whatever else start-up does, so that no frame waits for them.
    if (GPU.device) this._kernels = this.jobs.map(createKernels);
  }

  /** Records the bake ahead of the frame's draws; only the first call does anything. No pass may be open. */
  bake() {
    if (this.baked) return;
    this.baked = true;
    // Without a device at construction there are no kernels yet, so they are created here.
    const kernels = this._kernels ?? this.jobs.map(createKernels);
    this._kernels = undefined;
    const finished: GpuTexture[] = [];
    for (const [i, job] of this.jobs.entries()) {
      const { fields, derive } = kernels[i];
      const [width, height] = job.set.size;
      fields.dispatch(fields.groups(width, height));
      // Has to follow the first dispatch, since it reads the height field written there. Mipmaps
      // come last because they are reduced from the finished top level.
      derive?.dispatch(derive.groups(width, height));
      if (job.nra) generateMipmaps(job.nra);
      if (job.albedo) generateMipmaps(job.albedo);
      if (job.fields) finished.push(job.fields);
      // The job gives up its field here, so that `dispose` does not destroy it as well.
      job.fields = undefined;
    }
    // The recorded commands still refer to the fields. WebGPU rejects a submit that uses a
    // destroyed texture, so they have to live until then.
    GPU.onSubmit(null, () => {
      for (const texture of finished) texture.destroy();
    });
  }

  dispose() {
    for (const { fields, albedo, nra } of this.jobs) {
      for (const texture of [fields, albedo, nra]) texture?.destroy();
    }
  }
}

function createJob(set: VillageBakeSet): BakeJob {
  const [width, height] = set.size;
  const fields = new GpuTexture({
    label: `vlgFields_${set.name}`,
    width,
    height,
    format: 'rgba16float',
    usage: ['sample', 'storage'],
  });
  const output = (label: string | undefined) =>
    label === undefined
      ? undefined
      : new GpuTexture({
          label,
          width,
          height,
          mips: true,
          usage: ['sample', 'storage', 'copySrc', 'copyDst'],
          sampler: 'anisoRepeat',
        });
  return {
    set,
    fields: set.relief && fields,
    albedo: output(set.out),
    nra: output(set.relief?.nra),
  };
}

/**
 * Bindings and defines follow the same textures: an output that a set lacks is neither bound nor
 * switched on in the shader.
 */
function createKernels({ set, fields, albedo, nra }: BakeJob): BakeKernels {
  const workgroupSize = [8, 8, 1] as const;
  const [width, height] = set.size;
  return {
    fields: new ComputeKernel({
      label: `VillageBakeFields ${set.name}`,
      modules: [villageBakeNoise],
      bindings: {
        ...(fields && { vlgOutFields: { storageTexture: fields } }),
        ...(albedo && { vlgOutAlbedo: { storageTexture: albedo } }),
      },
      defines: { HAS_FIELDS: fields ? 1 : 0, HAS_ALBEDO: albedo ? 1 : 0 },
      code: `${set.pattern}\nconst SIZE = vec2u(${width}, ${height});\n${bakeFields}`,
      workgroupSize,
    }),
    derive:
      set.relief && fields && nra
        ? new ComputeKernel({
            label: `VillageBakeDerive ${set.name}`,
            bindings: {
              vlgFields: { texture: fields, sampleType: 'unfilterable-float' },
              vlgNRA: { storageTexture: nra },
            },
            code: bakeDeriveCode(set, set.relief),
            workgroupSize,
          })
        : undefined,
  };
}
