/** The wind during one frame: its speed (m/s), and its direction over the ground. */
export interface Wind {
  speed: number;
  x: number;
  z: number;
}
