/*
 * Draws single pixels on the GPU through the lighting module and compares their colours with
 * stored numbers. Each test describes a surface as WGSL text, which `shade` puts into a small
 * fragment shader together with the current hooks. Sun and hooks are state shared with the rest of
 * the program, so the sun is set anew before each test and the hook test takes its hook out again.
 */
import { Color, Vector3 } from 'three';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { drawPixel } from '../../testing/drawPixel.ts';
import { lightingHookModules, lightingHooks } from './lightingHooks.ts';
import { lightingModule } from './lightingModule.ts';

beforeAll(() => GPU.init());

beforeEach(() => {
  // Of length 1, and 0.8 along the normal of a surface that faces up.
  sharedUniforms.sunDir.value = new Vector3(0.6, 0.8, 0);
  sharedUniforms.sunColor.value = new Color(3, 3, 3);
});

/**
 * `N` and `material` are pasted into the shader as they are: `N` as an expression, `material` as
 * statements that change `s` after its defaults. The third argument of `shadeSurface` points
 * halfway between the normal and +z.
 */
async function shade(N: string, material: string, defines?: Defines): Promise<number[]> {
  const pixel = await drawPixel({
    modules: [...lightingHookModules(), lightingModule],
    defines,
    code: `@fragment fn fs(@builtin(position) p: vec4f) -> @location(0) vec4f {
      let N = ${N};
      var s = defaultSurface(N);
      ${material}
      return vec4f(shadeSurface(s, vec3f(0.0), normalize(N + vec3f(0.0, 0.0, 1.0)), p.xy), 1.0);
    }`,
  });
  return pixel.slice(0, 3);
}

function expectColor(color: number[], expected: number[]) {
  for (const [i, value] of expected.entries()) expect(color[i]).toBeCloseTo(value, 4);
}

const UP = 'vec3f(0.0, 1.0, 0.0)';
const DOWN = 'vec3f(0.0, -1.0, 0.0)';
const PLASTER = 's.albedo = vec3f(0.5); s.roughness = 0.5;';
const BRASS = 's.albedo = vec3f(1.0, 0.8, 0.3); s.roughness = 0.2; s.metalness = 1.0;';

const surfaces: [name: string, N: string, material: string, color: number[]][] = [
  ['plaster', UP, PLASTER, [0.56636, 0.62492, 0.74184]],
  ['brass', UP, BRASS, [0.80815, 0.84971, 0.47436]],
  ['plaster that faces away from the sun', DOWN, PLASTER, [0.08685, 0.1018, 0.11771]],
];

test.each(surfaces)('%s under an open sky', async (_, N, material, color) => {
  expectColor(await shade(N, material), color);
});

test('a leaf glows when the sun is behind it', async () => {
  const plain = await shade(DOWN, PLASTER);
  const leaf = await shade(DOWN, `${PLASTER} s.translucency = vec3f(0.1, 0.2, 0.0);`);
  // The gain is the sun's colour times the translucency: 3 × 0.1 = 0.3 in red, 3 × 0.2 = 0.6 in
  // green, nothing in blue.
  expectColor(leaf, [plain[0] + 0.3, plain[1] + 0.6, plain[2]]);
});

test('every variant of the lighting compiles and gives light', async () => {
  const material = `${PLASTER} s.sheenColor = vec3f(0.2); s.clearcoat = 1.0;`;
  const variants: Defines[] = [
    { SHEEN: 1, CLEARCOAT: 1 },
    { STUDIO_LIGHTING: 1, CLEARCOAT: 1 },
    { REFRACTION_CLIP: 1 },
  ];
  for (const defines of variants) {
    const color = await shade(UP, material, defines);
    // The bounds are loose on purpose of no exact colour: they catch black, blown-out and NaN
    // results.
    expect(color.every(channel => channel > 0.1 && channel < 3)).toBe(true);
  }
});

test('a registered hook replaces its default in every lit material', async () => {
  const defaults = lightingHookModules();
  const { version } = lightingHooks;
  const bounce = new ShaderModule({
    name: 'hook-bounce',
    code: 'fn hookBounce(P: vec3f, N: vec3f) -> vec3f { return vec3f(1.0, 0.0, 0.0); }',
  });
  lightingHooks.set('bounce', bounce);
  try {
    expect(lightingHooks.version).toBe(version + 1);
    // `bounce` is the fourth of the default hooks, hence index 3. The order of the modules must
    // survive the exchange.
    expect(lightingHookModules()).toEqual(defaults.with(3, bounce));
    // A bounce of 1 in red times the albedo of 0.5 adds 0.5 to the red of plain plaster.
    expectColor(await shade(UP, PLASTER), [0.56636 + 0.5, 0.62492, 0.74184]);
  } finally {
    // Without this, later draws in this process would keep the red bounce. The version stays
    // raised.
    delete lightingHooks.hooks.bounce;
  }
});
