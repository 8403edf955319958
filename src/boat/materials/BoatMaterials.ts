import { Vector3 } from 'three';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { physicalMaterial, sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { HullLines } from '../HullLines.ts';
import { boatMaterialOptions, boatModule } from './boatMaterialOptions.ts';
import cabinProps from './cabinProps.wgsl?raw';
import ensign from './ensign.wgsl?raw';
import fittingsSurface from './fittings.wgsl?raw';
import fittingsVertex from './fittingsVertex.wgsl?raw';
import gelcoatSurface from './gelcoat.wgsl?raw';
import glassSurface from './glass.wgsl?raw';
import glowSurface from './glow.wgsl?raw';
import hullSurface from './hull.wgsl?raw';
import instruments from './instruments.wgsl?raw';
import lining from './lining.wgsl?raw';
import sole from './sole.wgsl?raw';
import trapSurface from './trap.wgsl?raw';
import wind from './wind.wgsl?raw';
import woodSurface from './wood.wgsl?raw';

/**
 * What the boat is made of: one material for each bucket of parts. Nothing has textures; a part's `aux` holds
 * roughness, metalness, one of the `PATTERN`s and a value that it reads: for the ensign the place from hoist to fly,
 * for whips from base to tip, for a photo the picture. Traps hold the panel's width and height first.
 */
export class BoatMaterials {
  /** 1 while the navigation lights burn. */
  readonly navOn: UniformHandle<number> = { value: 1 };
  /** The vertical axis of the flagstaff. */
  readonly flagPivot: UniformHandle<Vector3> = { value: new Vector3() };
  /** Where the ensign streams: a unit vector in the boat's frame. */
  readonly flagDir: UniformHandle<Vector3> = { value: new Vector3(0, 0, -1) };
  /** From still air, 0, to a wind that holds the ensign flat, 1. */
  readonly flagWind: UniformHandle<number> = { value: 0.5 };

  readonly hull;
  readonly gelcoat = sceneMaterial(
    boatMaterialOptions({
      name: 'boatGelcoat',
      roughness: 0.35,
      modules: [boatModule('boatLining', lining)],
      surface: gelcoatSurface,
    }),
  );
  readonly wood = sceneMaterial(
    boatMaterialOptions({
      name: 'boatWood',
      roughness: 0.35,
      modules: [boatModule('boatSole', sole)],
      surface: woodSurface,
    }),
  );
  readonly fittings = sceneMaterial(
    boatMaterialOptions({
      name: 'boatFittings',
      roughness: 0.5,
      modules: [
        boatModule('boatCabinProps', cabinProps),
        boatModule('boatEnsign', ensign),
        boatModule('boatWind', wind),
      ],
      uniforms: { flagPivot: 'vec3f', flagDir: 'vec3f', flagWind: 'f32' },
      vertex: fittingsVertex,
      surface: fittingsSurface,
    }),
  );
  readonly glass = physicalMaterial({
    ...boatMaterialOptions({ name: 'boatGlass', color: 0xa9bec4, roughness: 0.05, surface: glassSurface }),
    ior: 1.5,
    transparent: true,
    opacity: 0.25,
    side: 'double',
    depthWrite: false,
    velocityWeight: 0,
  });
  readonly glow = sceneMaterial(
    boatMaterialOptions({
      name: 'boatGlow',
      color: 0x000000,
      roughness: 0.3,
      modules: [boatModule('boatInstruments', instruments)],
      uniforms: { navOn: 'f32' },
      surface: glowSurface,
    }),
  );
  readonly trap = sceneMaterial(
    boatMaterialOptions({
      name: 'boatTrap',
      roughness: 0.55,
      side: 'double',
      alphaTest: 0.5,
      surface: trapSurface,
    }),
  );

  constructor({ zAft, length }: Pick<HullLines, 'zAft' | 'length'>) {
    this.hull = physicalMaterial({
      ...boatMaterialOptions({ name: 'boatHull', roughness: 0.25 }),
      surface: `const HULL_AFT = ${wgslFloat(zAft)};\nconst HULL_LENGTH = ${wgslFloat(length)};\n${hullSurface}`,
      clearcoat: 1,
      clearcoatRoughness: 0.1,
    });
    // The blocks follow these handles by themselves.
    const { navOn, flagPivot, flagDir, flagWind } = this;
    Object.assign(this.glow.uniforms, { navOn });
    Object.assign(this.fittings.uniforms, { flagPivot, flagDir, flagWind });
  }

  setNavLights(on: boolean) {
    this.navOn.value = on ? 1 : 0;
  }

  dispose() {
    for (const material of [
      this.hull,
      this.gelcoat,
      this.wood,
      this.fittings,
      this.glass,
      this.glow,
      this.trap,
    ]) {
      material.dispose();
    }
  }
}
