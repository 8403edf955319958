/** Points spread evenly over a ball of radius 1. Added to a surface's normal they favour what lies ahead of it. */
export function directions(count: number): [x: number, y: number, z: number][] {
  return Array.from({ length: count }, (_, i) => {
    const z = 1 - (2 * i + 1) / count;
    const angle = i * Math.PI * (3 - Math.sqrt(5));
    const radius = Math.sqrt(1 - z * z);
    return [radius * Math.cos(angle), radius * Math.sin(angle), z];
  });
}
