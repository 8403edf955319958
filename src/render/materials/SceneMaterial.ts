/*
 * Builds two materials on the base Material by turning their options into named uniforms and by
 * putting a fixed prelude before the caller's surface snippet. The accessors read and write those
 * same uniforms, so no second copy of a value can drift. Clear coat and sheen also switch a define
 * when they cross zero, and a real change of side raises the version.
 */
import { Color } from 'three';
import type { UniformDeclaration } from '../../gpu/UniformBlock.ts';
import { type ColorInput, copyColor, Material, type MaterialOptions, type MaterialSide } from './Material.ts';

/** Sides as the scene library numbers them, and by name. */
export const MATERIAL_SIDES: Readonly<Record<string | number, MaterialSide>> = {
  0: 'front',
  1: 'back',
  2: 'double',
  front: 'front',
  back: 'back',
  double: 'double',
};

/**
 * The base type of side is left out first, because an interface can't widen a property that it
 * inherits.
 */
export interface SceneMaterialOptions extends Omit<MaterialOptions, 'side'> {
  side?: MaterialSide | number;
  envMapIntensity?: number;
  emissiveIntensity?: number;
}

/**
 * Runs before the snippet, which therefore sees the scaled values and may still change them: an
 * emissive of 0.5 at intensity 3 reaches it as 1.5.
 */
const SCENE_PRELUDE = `s.emissive *= mat.emissiveIntensity;
s.envIntensity = mat.envMapIntensity;
`;

/** The material of ordinary props. Its surface snippet finds `s` set up from the uniforms. */
export class SceneMaterial extends Material {
  /**
   * The order of the spreads decides: side replaces the number that came with the options, and the
   * uniforms named here win over equal names in options.uniforms.
   */
  constructor(options: SceneMaterialOptions = {}, extraUniforms: UniformDeclaration = {}) {
    super({
      ...options,
      side: sideOf(options.side ?? 'front'),
      uniforms: {
        ...options.uniforms,
        envMapIntensity: ['f32', options.envMapIntensity ?? 1],
        emissiveIntensity: ['f32', options.emissiveIntensity ?? 1],
        ...extraUniforms,
      },
    });
  }

  /**
   * Needed beside the setter: a subclass that overrides only the setter hides the inherited
   * getter, and reads would give undefined.
   */
  override get side(): MaterialSide {
    return super.side;
  }
  /**
   * Compares after translation, so assigning 0 to a 'front' material returns early and leaves the
   * version alone.
   */
  override set side(value: MaterialSide | number) {
    const side = sideOf(value);
    if (side === super.side) return;
    super.side = side;
    this.version++;
  }

  /** The prelude and the snippet; assigning replaces the snippet. */
  override get surface(): string {
    // Reading gives more than was assigned. To extend a snippet, keep its own text: assigning this
    // result back would run the prelude twice, and an intensity of 2 would scale emissive by 4.
    return this._prelude + super.surface;
  }
  override set surface(snippet: string) {
    super.surface = snippet;
  }

  /**
   * A getter on the prototype already answers while the base constructor runs, when a field of the
   * subclass would not exist yet.
   */
  protected get _prelude(): string {
    return SCENE_PRELUDE;
  }

  get envMapIntensity(): number {
    return this._numberOf('envMapIntensity');
  }
  set envMapIntensity(value: number) {
    this.set('envMapIntensity', value);
  }

  get emissiveIntensity(): number {
    return this._numberOf('emissiveIntensity');
  }
  set emissiveIntensity(value: number) {
    this.set('emissiveIntensity', value);
  }
}

export interface ScenePhysicalMaterialOptions extends SceneMaterialOptions {
  clearcoat?: number;
  clearcoatRoughness?: number;
  specularIntensity?: number;
  sheen?: number;
  sheenColor?: ColorInput;
  sheenRoughness?: number;
  ior?: number;
}

/**
 * Starts with the scene prelude because it replaces that one whole. Sheen scales its colour here:
 * 0.5 times a channel of 0.6 gives 0.3.
 */
const PHYSICAL_PRELUDE = `${SCENE_PRELUDE}s.clearcoat = mat.clearcoat;
s.clearcoatRoughness = mat.clearcoatRoughness;
s.specularIntensity = mat.specularIntensity;
s.sheenColor = mat.sheenColor * mat.sheen;
s.sheenRoughness = mat.sheenRoughness;
s.ior = mat.ior;
`;

/** Adds lacquer, cloth and glass: clear coat, sheen, and the strength of reflections. */
export class ScenePhysicalMaterial extends SceneMaterial {
  /**
   * The sheen colour defaults to black, so sheen without a colour sets the define but hands the
   * surface a zero sheen colour.
   */
  constructor(options: ScenePhysicalMaterialOptions = {}) {
    super(options, {
      clearcoat: ['f32', options.clearcoat ?? 0],
      clearcoatRoughness: ['f32', options.clearcoatRoughness ?? 0],
      specularIntensity: ['f32', options.specularIntensity ?? 1],
      sheen: ['f32', options.sheen ?? 0],
      sheenColor: ['vec3f', copyColor(options.sheenColor, new Color(0, 0, 0))],
      sheenRoughness: ['f32', options.sheenRoughness ?? 1],
      ior: ['f32', options.ior ?? 1.5],
    });
    // The values went in as uniforms, not through the setters, so the defines must be matched
    // here. Otherwise a coat built at 1 and later set to 0.5 would never cross zero and never get
    // its define.
    if (this.clearcoat > 0) this.defines.CLEARCOAT = 1;
    if (this.sheen > 0) this.defines.SHEEN = 1;
  }

  protected override get _prelude(): string {
    return PHYSICAL_PRELUDE;
  }

  get clearcoat(): number {
    return this._numberOf('clearcoat');
  }
  set clearcoat(value: number) {
    this._setLobe('CLEARCOAT', 'clearcoat', value);
  }

  get sheen(): number {
    return this._numberOf('sheen');
  }
  set sheen(value: number) {
    this._setLobe('SHEEN', 'sheen', value);
  }

  get clearcoatRoughness(): number {
    return this._numberOf('clearcoatRoughness');
  }
  set clearcoatRoughness(value: number) {
    this.set('clearcoatRoughness', value);
  }

  get specularIntensity(): number {
    return this._numberOf('specularIntensity');
  }
  set specularIntensity(value: number) {
    this.set('specularIntensity', value);
  }

  get sheenRoughness(): number {
    return this._numberOf('sheenRoughness');
  }
  set sheenRoughness(value: number) {
    this.set('sheenRoughness', value);
  }

  get ior(): number {
    return this._numberOf('ior');
  }
  set ior(value: number) {
    this.set('ior', value);
  }

  get sheenColor(): Color {
    return this._colorOf('sheenColor');
  }
  /**
   * Copies into the colour that the uniform already holds, rather than swapping in the caller's
   * object.
   */
  set sheenColor(value: ColorInput) {
    copyColor(value, this._colorOf('sheenColor'));
  }

  /** The lighting evaluates a lobe only where its define is set. */
  private _setLobe(define: string, uniform: string, value: number) {
    // Must run before the uniform is written, as it compares with the old value. Going from 0 to
    // 0.4 sets the define to 1, 0.4 to 0.8 touches only the uniform, and 0.8 to 0 sets it back to
    // 0.
    if (value > 0 !== this._numberOf(uniform) > 0) this.setDefine(define, Number(value > 0));
    this.set(uniform, value);
  }
}

export function sceneMaterial(options?: SceneMaterialOptions): SceneMaterial {
  return new SceneMaterial(options);
}

export function physicalMaterial(options?: ScenePhysicalMaterialOptions): ScenePhysicalMaterial {
  return new ScenePhysicalMaterial(options);
}

/**
 * An unknown number or name, such as 3, falls back to 'front'.
 */
function sideOf(value: MaterialSide | number): MaterialSide {
  return MATERIAL_SIDES[value] ?? 'front';
}
