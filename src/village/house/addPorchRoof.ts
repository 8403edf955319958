/*
 * Covers the porch with a lean-to roof and finishes its edges to match the house. Under a thatched
 * house the front edge gets hanging straw; otherwise one board closes the front and another the
 * joint at the wall.
 */
import { addStrawEdge } from './addThatchFringe.ts';
import type { House } from './House.ts';
import { addLeanToRoof, LEAN_TO_OVERHANG } from './leanTo.ts';
import type { PorchPlan } from './PorchPlan.ts';

export function addPorchRoof(house: House, porch: PorchPlan) {
  const { kit } = house;
  const { middle, width, wallZ, roofWallY: wallY, roofEdgeZ: edgeZ, roofEdgeY: edgeY } = porch;
  const thickness = porch.roofThickness;
  addLeanToRoof(house, { middle, width, wallZ, wallY, edgeZ, edgeY, thickness });

  const length = width + 2 * LEAN_TO_OVERHANG;
  if (house.roof.thatch) {
    const x0 = middle - length / 2;
    addStrawEdge(house, {
      ...{ x0, z0: edgeZ, x1: x0 + length, z1: edgeZ, nx: 0, nz: 1 },
      top: edgeY - 0.3 * thickness,
      bottom: edgeY - thickness,
      reach: 0.04,
      longest: 0.13,
      columns: Math.round(length / 0.07),
      phase: x0 * 78.233,
    });
  } else {
    // The board's front face is flush with the roof edge, and it sticks out 0.003 at either end so
    // that its end faces don't coincide with the roof's.
    kit.box('wood', middle, edgeY - 0.1, edgeZ - 0.016, length + 0.006, 0.18, 0.032, {
      grain: 0,
      ...house.trimFinish(),
    });
    kit.box('wood', middle, wallY - 0.02, wallZ + 0.03, length + 0.006, 0.06, 0.05, {
      grain: 0,
      ...house.trimFinish(),
    });
  }
}
