/*
 * Runs the part builders one after another on a shared `BirdMeshBuilder`, then adds the wing
 * joints measured from the same shape.
 */
import { BirdBody } from '../BirdBody.ts';
import type { BirdShape } from '../BirdShape.ts';
import { type WingJoints, wingJoints } from '../wingJoints.ts';
import { addBill } from './addBill.ts';
import { addBirdBody } from './addBirdBody.ts';
import { addLeg } from './addLeg.ts';
import { addTail } from './addTail.ts';
import { addWing } from './addWing.ts';
import { BirdMeshBuilder, type BirdMeshData } from './BirdMeshBuilder.ts';

/** The mesh of a species, with its wings both spread and folded. */
export function buildBirdMesh(shape: BirdShape): BirdMeshData & { joints: WingJoints } {
  const builder = new BirdMeshBuilder();
  const body = new BirdBody(shape);
  // The order of these calls fixes the vertex numbers: bill from 122, tail from 163, wings from
  // 205 and 259, legs from 313 and 331.
  addBirdBody(builder, shape, body);
  addBill(builder, shape);
  addTail(builder, shape);
  addWing(builder, shape, body, 1);
  addWing(builder, shape, body, -1);
  addLeg(builder, shape, 1);
  addLeg(builder, shape, -1);
  return { ...builder.build(), joints: wingJoints(shape) };
}
