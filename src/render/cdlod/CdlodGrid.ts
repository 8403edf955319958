import type { BufferAttribute, Camera, InstancedBufferGeometry } from 'three';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { uploadPrefix } from '../shapes/uploadPrefix.ts';
import source from './CdlodGrid.wgsl?raw';
import { CdlodQuadtree, type CdlodQuadtreeOptions } from './CdlodQuadtree.ts';
import { createCdlodGeometry } from './cdlodGeometry.ts';

export interface CdlodGridOptions extends Partial<Omit<CdlodQuadtreeOptions, 'ranges'>> {
  /** Quads per side of a node. */
  gridSize?: number;
  /** A level reaches this many of its node sides. */
  rangeFactor?: number;
  /** Where between the previous level's range and its own a level starts to morph. */
  morphStartRatio?: number;
  /** Name of the WGSL module and stem of its names. */
  prefix?: string;
}

/**
 * A height-displaced surface of any size, drawn as instances of one square grid. A material that draws it
 * includes `module`, declares the attribute `nodeData` (vec4f) and places its vertices with `<prefix>Morph`.
 */
export class CdlodGrid {
  readonly maxInstances: number;
  readonly ranges: readonly number[];
  readonly params: UniformBlock;
  readonly module: ShaderModule;
  readonly geometry: InstancedBufferGeometry;
  private readonly _tree: CdlodQuadtree;
  private readonly _nodeData: BufferAttribute;

  constructor(options: CdlodGridOptions = {}) {
    const {
      gridSize = 64,
      leafSize = 8,
      levels = 12,
      rangeFactor = 2.5,
      morphStartRatio = 0.66,
      maxInstances = 1500,
      minY = -20,
      maxY = 20,
      heightBounds,
      center,
      prefix = 'cdlod',
    } = options;
    const ranges = Array.from({ length: levels }, (_, level) => leafSize * 2 ** level * rangeFactor);
    const morph = ranges.flatMap((range, level) => {
      const previous = level > 0 ? ranges[level - 1] : 0;
      const start = previous + (range - previous) * morphStartRatio;
      return [start, 1 / Math.max(0.001, range - start), (leafSize * 2 ** level) / gridSize, 0];
    });
    const capitalised = prefix.charAt(0).toUpperCase() + prefix.slice(1);

    this.maxInstances = maxInstances;
    this.ranges = ranges;
    this.params = new UniformBlock(
      `${capitalised}Params`,
      { morph: [`vec4f[${levels}]`, morph] },
      { label: prefix },
    );
    this.module = new ShaderModule({
      name: prefix,
      code: source.replace(/\bcdlod/g, prefix).replace(/\bCdlod/g, capitalised),
      uniforms: this.params,
      uniformName: prefix,
    });
    this._tree = new CdlodQuadtree({
      leafSize,
      levels,
      ranges,
      maxInstances,
      minY,
      maxY,
      heightBounds,
      center,
    });
    this.geometry = createCdlodGeometry(gridSize, this._tree.nodes);
    this._nodeData = this.geometry.getAttribute('nodeData') as BufferAttribute;
  }

  /** Number of nodes that the last update selected. */
  get count(): number {
    return this._tree.count;
  }

  /** The same per level. */
  get lodCounts(): readonly number[] {
    return this._tree.lodCounts;
  }

  /** Selects the nodes for a camera; once a frame, before drawing. */
  update(camera: Camera) {
    this._tree.select(camera);
    this.geometry.instanceCount = this._tree.count;
    uploadPrefix(this._nodeData, 4 * this._tree.count);
  }
}
