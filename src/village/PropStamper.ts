import { Matrix4 } from 'three';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { poseMatrix } from '../render/kit/poseMatrix.ts';
import type { Rgb } from '../render/kit/propColors.ts';
import { buildBarrel } from './props/buildBarrel.ts';
import { buildCrate } from './props/buildCrate.ts';
import { buildTrap } from './props/buildTrap.ts';

type StockProp = 'barrel' | 'crate' | 'trap';

const GOLDEN = 0.6180339887;

/** Copies barrels, crates and lobster traps into a kit. Each is built once; every copy has its own wear. */
export class PropStamper {
  readonly protos: Readonly<Record<StockProp, MeshKit>> = {
    barrel: buildBarrel(new MeshKit()),
    crate: buildCrate(new MeshKit()),
    trap: buildTrap(new MeshKit()),
  };
  readonly counts: Record<StockProp, number> = { barrel: 0, crate: 0, trap: 0 };
  private readonly _matrix = new Matrix4();

  constructor(readonly target: MeshKit) {}

  /** Places are those of the kit itself, whatever frame a builder has pushed. `tint` multiplies all colours. */
  add(kind: StockProp, x: number, y: number, z: number, yaw = 0, tint?: Rgb, rx = 0, rz = 0) {
    const turn = this.counts[kind]++ * GOLDEN + kind.length * 0.137;
    const seedShift = (turn % 1) * 7;
    poseMatrix(x, y, z, yaw, rx, rz, this._matrix);
    for (const [name, batch] of this.protos[kind].batches) {
      this.target.batch(name).addBatch(batch, this._matrix, tint, seedShift);
    }
  }
}
