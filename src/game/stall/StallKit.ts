import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import type { DecodedImage } from '../../render/files/assetHooks.ts';
import type { Material } from '../../render/materials/Material.ts';
import { fetchStallFile, loadStallImage } from './loadStallFile.ts';
import { makeStallTextureArray } from './makeStallTextureArray.ts';
import { createStallMaterial, type StallTextureSet, type StallTextures } from './stallMaterial.ts';
import { STALL_SURFACES } from './stallTables.ts';

/** Where a prop lies in the shared blocks, and how large it is (metres, in its own frame). */
export interface StallProp {
  vOff: number;
  vCount: number;
  iOff: number;
  iCount: number;
  min: readonly [number, number, number];
  max: readonly [number, number, number];
}

/** The content of props.json. */
export interface StallPropFile {
  /** Position, normal, uv and layer. */
  vertexFloats: number;
  vertexCount: number;
  indexCount: number;
  indexByteOffset: number;
  /** Names of the texture sets; a vertex's layer counts them. */
  layers: readonly string[];
  props: Readonly<Partial<Record<string, StallProp>>>;
}

/** The shapes of all props. */
export interface StallProps {
  info: StallPropFile;
  verts: Float32Array;
  /** Each counts from its prop's own first vertex. */
  index: Uint32Array;
}

export interface StallAssets extends StallProps, StallTextures {
  material: Material;
}

const FOLDER = './models/props/';
const CHANNELS = ['a', 'n', 'r'] as const;

let shared: Promise<StallAssets> | undefined;

/** What both stalls are made of: loaded once, also when that fails. */
export function getStallAssets(): Promise<StallAssets> {
  shared ??= loadStallAssets();
  return shared;
}

export async function loadStallAssets(): Promise<StallAssets> {
  const description = new TextDecoder().decode(await fetchStallFile(`${FOLDER}props.json`));
  const info: StallPropFile = JSON.parse(description);
  const bytes = await fetchStallFile(`${FOLDER}props.bin`);
  const verts = new Float32Array(bytes, 0, info.vertexCount * info.vertexFloats);
  const index = new Uint32Array(bytes, info.indexByteOffset, info.indexCount);
  const [surfaces, props, signs] = await Promise.all([
    loadChannels(STALL_SURFACES.map(({ name }) => `s_${name}`)),
    loadChannels(info.layers.map(name => `p_${name}`)),
    loadStallImage(`${FOLDER}signs.png`),
  ]);
  const textures: StallTextures = {
    surf: makeTextureSet('stallSurf', surfaces),
    prop: makeTextureSet('stallProp', props),
    signs: makeStallTextureArray('stallSigns', [signs], true),
  };
  // Nothing is uploaded before all files have proved good.
  const { surf, prop } = textures;
  for (const { a, n, r } of [surf, prop]) for (const texture of [a, n, r]) generateMipmaps(texture);
  generateMipmaps(textures.signs);
  return { info, verts, index, ...textures, material: createStallMaterial(textures) };
}

/** The images of each channel, in the order of the names. */
function loadChannels(names: readonly string[]): Promise<DecodedImage[][]> {
  return Promise.all(
    CHANNELS.map(channel =>
      Promise.all(names.map(name => loadStallImage(`${FOLDER}${name}_${channel}.jpg`))),
    ),
  );
}

function makeTextureSet(label: string, [a, n, r]: readonly DecodedImage[][]): StallTextureSet {
  return {
    a: makeStallTextureArray(`${label}A`, a, true),
    n: makeStallTextureArray(`${label}N`, n, false),
    r: makeStallTextureArray(`${label}R`, r, false),
  };
}
