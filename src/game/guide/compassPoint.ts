const POINTS = ['north', 'north-east', 'east', 'south-east', 'south', 'south-west', 'west', 'north-west'];

/** Name of the direction from one point to another; −z is north. */
export function compassPoint(x0: number, z0: number, x1: number, z1: number): string {
  const eighths = Math.round(Math.atan2(x1 - x0, -(z1 - z0)) / (Math.PI / 4));
  return POINTS[(eighths + 8) % 8];
}
