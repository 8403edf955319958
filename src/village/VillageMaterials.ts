import type { SceneMaterial } from '../render/materials/SceneMaterial.ts';
import fabricSurface from './surfaces/fabricSurface.wgsl?raw';
import fabricVertex from './surfaces/fabricVertex.wgsl?raw';
import hardSurface from './surfaces/hardSurface.wgsl?raw';
import netSurface from './surfaces/netSurface.wgsl?raw';
import netVertex from './surfaces/netVertex.wgsl?raw';
import roofMetalSurface from './surfaces/roofMetalSurface.wgsl?raw';
import ropeVertex from './surfaces/ropeVertex.wgsl?raw';
import stoneSurface from './surfaces/stoneSurface.wgsl?raw';
import thatchSurface from './surfaces/thatchSurface.wgsl?raw';
import { type VillageSurface, villageMaterial } from './surfaces/villageMaterial.ts';
import {
  villageClothModule,
  villageGlassModule,
  villageNetModule,
  villageTidalModule,
  villageWoodModule,
} from './surfaces/villageModules.ts';
import woodSurface from './surfaces/woodSurface.wgsl?raw';
import { VillageTextureBaker } from './VillageTextureBaker.ts';

/**
 * What the village is made of. The four numbers of `vdata` mean, by material:
 *
 * - wood: seed, paint, pattern of boards (`WOOD`), weather; panes: seed, kind, `WOOD.glass`, lit
 * - hard: seed, rust, metalness, roughness; rope: seed, 0, 0, 2 + radius
 * - roofMetal: seed, rust, 1 when galvanised
 * - thatch: seed, age
 * - stone: seed, style (0 bare, 1 plastered, 2 rubble)
 * - fabric: seed, sway; flags: seed, distance from the pole, 10000 + pole x, pole z
 * - net: seed, sway, mesh size
 */
const surfaces = {
  wood: {
    name: 'VillageWood',
    roughness: 0.85,
    maps: ['woodA', 'woodN', 'paintN', 'grime'],
    modules: [villageWoodModule, villageGlassModule],
    hasCuts: true,
    surface: woodSurface,
  },
  roofMetal: {
    name: 'VillageRoofMetal',
    roughness: 0.5,
    metalness: 0.2,
    maps: ['roofA', 'roofN', 'hardN'],
    surface: roofMetalSurface,
  },
  thatch: {
    name: 'VillageThatch',
    roughness: 0.95,
    maps: ['thatchA', 'thatchN', 'grime'],
    surface: thatchSurface,
  },
  hard: {
    name: 'VillageHard',
    roughness: 0.5,
    metalness: 0.5,
    maps: ['hardA', 'hardN', 'rope', 'grime'],
    modules: [villageTidalModule],
    hasCuts: true,
    vertex: ropeVertex,
    surface: hardSurface,
  },
  stone: {
    name: 'VillageStone',
    roughness: 0.92,
    maps: ['stoneA', 'stoneN', 'paintN', 'grime'],
    hasCuts: true,
    surface: stoneSurface,
  },
  fabric: {
    name: 'VillageFabric',
    roughness: 0.88,
    side: 'double',
    maps: ['grime'],
    modules: [villageClothModule],
    vertex: fabricVertex,
    surface: fabricSurface,
  },
  net: {
    name: 'VillageNet',
    roughness: 0.9,
    side: 'double',
    transparent: true,
    depthWrite: false,
    maps: ['net'],
    modules: [villageClothModule, villageNetModule],
    vertex: netVertex,
    surface: netSurface,
  },
} satisfies Record<string, VillageSurface>;

export type VillageMaterials = Readonly<Record<keyof typeof surfaces, SceneMaterial>>;

export function createVillageMaterials(baker = new VillageTextureBaker()): VillageMaterials {
  const create = (look: VillageSurface) => villageMaterial(look, baker.textures);
  return {
    wood: create(surfaces.wood),
    roofMetal: create(surfaces.roofMetal),
    thatch: create(surfaces.thatch),
    hard: create(surfaces.hard),
    stone: create(surfaces.stone),
    fabric: create(surfaces.fabric),
    net: create(surfaces.net),
  };
}
