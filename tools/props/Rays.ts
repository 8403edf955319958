const LEAF = 4;

/** Casts rays at triangles, which it sorts into nested boxes. */
export class Rays {
  /** Of the last hit: its triangle, and the weights of that triangle's second and third corners. */
  triangle = -1;
  second = 0;
  third = 0;

  private readonly order: Uint32Array;
  /** Six a box: least and greatest x, y, z. */
  private readonly boxes: number[] = [];
  /** Four a box: its second child (the first one follows it) or 0, its range of triangles, and its longest axis. */
  private readonly nodes: number[] = [];
  private readonly flatBoxes: Float64Array;
  private readonly flatNodes: Uint32Array;
  private readonly stack = new Uint32Array(64);

  /** `corners` holds nine numbers a triangle. */
  constructor(private readonly corners: Float64Array) {
    this.order = Uint32Array.from({ length: corners.length / 9 }, (_, i) => i);
    this.build(0, this.order.length);
    this.flatBoxes = Float64Array.from(this.boxes);
    this.flatNodes = Uint32Array.from(this.nodes);
  }

  /** The distance to the nearest triangle within `reach` (any one will do with `any`), or −1. */
  cast(
    ox: number,
    oy: number,
    oz: number,
    dx: number,
    dy: number,
    dz: number,
    reach: number,
    any = false,
  ): number {
    const { corners, flatBoxes, flatNodes, order, stack } = this;
    const ix = 1 / dx;
    const iy = 1 / dy;
    const iz = 1 / dz;
    let nearest = reach;
    let found = false;
    let depth = 0;
    stack[depth++] = 0;
    while (depth > 0) {
      const node = stack[--depth];
      const box = 6 * node;
      const x0 = (flatBoxes[box] - ox) * ix;
      const x1 = (flatBoxes[box + 3] - ox) * ix;
      const y0 = (flatBoxes[box + 1] - oy) * iy;
      const y1 = (flatBoxes[box + 4] - oy) * iy;
      const z0 = (flatBoxes[box + 2] - oz) * iz;
      const z1 = (flatBoxes[box + 5] - oz) * iz;
      const near = Math.max(Math.min(x0, x1), Math.min(y0, y1), Math.min(z0, z1), 0);
      const far = Math.min(Math.max(x0, x1), Math.max(y0, y1), Math.max(z0, z1), nearest);
      if (near > far) continue;
      const other = flatNodes[4 * node];
      if (other > 0) {
        // The nearer child comes first: what it hits spares the other one.
        const axis = flatNodes[4 * node + 3];
        const forward = (axis === 0 ? dx : axis === 1 ? dy : dz) > 0;
        stack[depth++] = forward ? other : node + 1;
        stack[depth++] = forward ? node + 1 : other;
        continue;
      }
      for (let i = flatNodes[4 * node + 1]; i < flatNodes[4 * node + 2]; i++) {
        const c = 9 * order[i];
        const ax = corners[c];
        const ay = corners[c + 1];
        const az = corners[c + 2];
        const ux = corners[c + 3] - ax;
        const uy = corners[c + 4] - ay;
        const uz = corners[c + 5] - az;
        const vx = corners[c + 6] - ax;
        const vy = corners[c + 7] - ay;
        const vz = corners[c + 8] - az;
        const px = dy * vz - dz * vy;
        const py = dz * vx - dx * vz;
        const pz = dx * vy - dy * vx;
        const size = ux * px + uy * py + uz * pz;
        if (Math.abs(size) < 1e-16) continue;
        const tx = ox - ax;
        const ty = oy - ay;
        const tz = oz - az;
        const second = (tx * px + ty * py + tz * pz) / size;
        if (second < 0 || second > 1) continue;
        const qx = ty * uz - tz * uy;
        const qy = tz * ux - tx * uz;
        const qz = tx * uy - ty * ux;
        const third = (dx * qx + dy * qy + dz * qz) / size;
        if (third < 0 || second + third > 1) continue;
        const distance = (vx * qx + vy * qy + vz * qz) / size;
        if (distance < 1e-6 || distance >= nearest) continue;
        nearest = distance;
        found = true;
        this.triangle = order[i];
        this.second = second;
        this.third = third;
        if (any) return distance;
      }
    }
    return found ? nearest : -1;
  }

  /** Builds the box of some triangles, and those within it. */
  private build(from: number, to: number) {
    const { boxes, corners, nodes, order } = this;
    const min = [Infinity, Infinity, Infinity];
    const max = [-Infinity, -Infinity, -Infinity];
    for (let i = from; i < to; i++) {
      for (let k = 0; k < 9; k++) {
        const value = corners[9 * order[i] + k];
        min[k % 3] = Math.min(min[k % 3], value);
        max[k % 3] = Math.max(max[k % 3], value);
      }
    }
    const node = nodes.length / 4;
    boxes.push(...min, ...max);
    const sides = min.map((low, axis) => max[axis] - low);
    const axis = sides.indexOf(Math.max(...sides));
    nodes.push(0, from, to, axis);
    if (to - from <= LEAF) return;
    const place = (i: number) =>
      corners[9 * i + axis] + corners[9 * i + 3 + axis] + corners[9 * i + 6 + axis];
    order.set(
      order.slice(from, to).sort((a, b) => place(a) - place(b)),
      from,
    );
    const middle = (from + to) >> 1;
    this.build(from, middle);
    nodes[4 * node] = nodes.length / 4;
    this.build(middle, to);
  }
}
