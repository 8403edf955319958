/** Metres to a rectangle with rounded corners around 0, negative inside it; `width` and `height` are half sizes. */
export function toRoundedBox(x: number, y: number, width: number, height: number, corner: number): number {
  const [ox, oy] = [Math.abs(x) - width + corner, Math.abs(y) - height + corner];
  return Math.hypot(Math.max(ox, 0), Math.max(oy, 0)) + Math.min(0, Math.max(ox, oy)) - corner;
}
