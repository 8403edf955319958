/** A spot on the map with a heading: its own x points along the yaw, its z to the right of that. */
export interface Frame {
  readonly x: number;
  readonly z: number;
  readonly yaw: number;
  /** From the frame's own coordinates to the map. */
  at(lx: number, lz: number): readonly [x: number, z: number];
}

export function frameAt(x: number, z: number, yaw: number): Frame {
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  return { x, z, yaw, at: (lx, lz) => [x + lx * cos + lz * sin, z - lx * sin + lz * cos] };
}
