/*
 * Checks materials without drawing: their defaults, colour input, pipeline version, cloning, and
 * the shader that `buildMaterialShader` assembles for a given pass. Most cases build a material,
 * change or copy it, and read back its fields, its uniform block or its pipeline key.
 */
import { Color, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { blendState } from '../../gpu/blendState.ts';
import { buildMaterialShader } from './buildMaterialShader.ts';
import { Material } from './Material.ts';
import { physicalMaterial, sceneMaterial } from './SceneMaterial.ts';

test('defaults follow from what is given', () => {
  expect(new Material()).toMatchObject({ lit: true, side: 'front', blending: 'none', depthWrite: true });
  expect(new Material({ transparent: true })).toMatchObject({ blending: 'normal', depthWrite: false });
  // A given value wins over the one derived from `transparent`.
  expect(new Material({ transparent: true, depthWrite: true }).depthWrite).toBe(true);
});

test('colours are sRGB as numbers and texts, linear as lists and vectors', () => {
  const material = new Material({ color: 0x808080 });
  // Kept across the assignments below to show that the setter writes into the same object, the one
  // the uniform holds, and doesn't replace it.
  const held = material.color;
  // 0x80 is 128 / 255 = 0.502 in sRGB, which is 0.2159 in linear light.
  expect(held.r).toBeCloseTo(0.2159, 4);
  material.color = [0.5, 0.25, 0.125];
  expect(held.toArray()).toEqual([0.5, 0.25, 0.125]);
  material.color = new Vector3(0.1, 0.2, 0.3);
  expect(held.toArray()).toEqual([0.1, 0.2, 0.3]);
  material.color = '#ffffff';
  expect(held.toArray()).toEqual([1, 1, 1]);
});

test('only changes that need new pipelines raise the version', () => {
  const material = physicalMaterial({ clearcoat: 0.5 });
  // The steps run in order on one material, and each number is the total so far. Crossing zero
  // counts, as with `alphaTest` from 0 to 0.5 or `clearcoat` from 0.8 to 0, while moving between
  // positive values doesn't. Side 2 already means 'double', so naming it again changes nothing.
  const steps: [change: () => void, version: number][] = [
    [() => (material.alphaTest = 0.5), 1],
    [() => (material.alphaTest = 0.3), 1],
    [() => (material.side = 2), 2],
    [() => (material.side = 'double'), 2],
    [() => (material.clearcoat = 0.8), 2],
    [() => (material.clearcoat = 0), 3],
    [() => material.setDefine('DETAIL', 1), 4],
    [() => material.setDefine('DETAIL', 1), 4],
    [() => (material.needsUpdate = false), 4],
    [() => (material.needsUpdate = true), 5],
  ];
  for (const [change, version] of steps) {
    const before = material.pipelineKey();
    const old = material.version;
    change();
    expect(material.version).toBe(version);
    // The key has to change exactly when the version does: a missed change would leave an old
    // pipeline in use, a needless one would build another.
    expect(material.pipelineKey() !== before).toBe(version !== old);
  }
  expect(material.defines.CLEARCOAT).toBe(0);
});

test('a clone has uniforms and listeners of its own', () => {
  const source = sceneMaterial({
    side: 2,
    color: [0.5, 0.5, 0.5],
    surface: 's.ao = 0.5;',
    uniforms: { tints: ['vec4f[2]', [new Color(1, 0, 0), new Color(0, 1, 0)]] },
  });
  // Any number but 0 will do, to show that the clone starts counting afresh.
  source.version = 3;
  const heard: unknown[] = [];
  source.addEventListener('dispose', ({ target }) => heard.push(target));
  const clone = source.clone();
  // Must not reach the listener that was added to the source before cloning.
  clone.dispose();
  expect(heard).toEqual([]);
  clone.color.r = 1;
  expect(source.color.r).toBe(0.5);
  expect(clone.uniformBlock.order).toEqual(source.uniformBlock.order);
  expect(clone.uniformBlock.structName).toBe(`MaterialParams${clone.id}`);
  // The colours inside the list are copied too, and the struct is named after the clone's own id.
  expect(clone.uniforms.tints.value).toEqual([new Color(1, 0, 0), new Color(0, 1, 0)]);
  expect(clone).toMatchObject({ side: 'double', version: 0, surface: source.surface });
  expect(clone.id).toBeGreaterThan(source.id);
});

test('a scene material appends its uniforms and sets up the surface first', () => {
  const material = sceneMaterial({ side: 5, uniforms: { tint: 'vec3f' }, surface: 's.emissive = mat.tint;' });
  // 5 names no side and falls back to the default.
  expect(material.side).toBe('front');
  // The first six fields are those that every `Material` declares, from `color` to `alphaTest`.
  expect(material.uniformBlock.order.slice(6)).toEqual(['tint', 'envMapIntensity', 'emissiveIntensity']);
  // The scaling of `emissive` has to precede the snippet, so that what the snippet assigns is left
  // unscaled.
  expect(material.surface).toMatch(/s\.emissive \*= [\s\S]*s\.emissive = mat\.tint;$/);
});

test.each([
  { options: {}, hasFragment: false },
  { options: { alphaTest: 0.5 }, hasFragment: true },
  { options: { shadow: 'return in.uv.x > 0.5;' }, hasFragment: true },
])('depth passes shade only what has holes: $options', ({ options, hasFragment }) => {
  // Without an alpha test or a shadow snippet every fragment covers its pixel, so the depth pass
  // can do without a fragment stage.
  const shader = buildMaterialShader(new Material(options), [], { kind: 'depth', late: false });
  expect(shader.hasFragment).toBe(hasFragment);
  expect(shader.modules.map(module => module.name)).not.toContain('lighting');
});

test.each([
  { defines: {}, kind: 'main', isChecked: true },
  { defines: { SEABED: 1 }, kind: 'color', isChecked: true },
  { defines: { SEABED: 1 }, kind: 'main', isChecked: false },
] as const)('only the shortcut under water escapes the check of derivatives: $defines $kind', given => {
  const material = new Material({ defines: given.defines });
  const { header } = buildMaterialShader(material, [], { kind: given.kind, late: false });
  // An empty header leaves the check on. The same define gives different results in the `color`
  // and `main` passes, so both it and the pass decide.
  expect(header === '').toBe(given.isChecked);
});

test('an unknown blend mode is refused by name', () => {
  expect(blendState('min')?.alpha.operation).toBe('min');
  // The cast gets a name past the type that `blendState` doesn't know.
  expect(() => blendState('screen' as 'min')).toThrow('unknown blending screen');
});
