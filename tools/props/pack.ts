export interface Box {
  width: number;
  height: number;
}

export interface PackedBox {
  x: number;
  y: number;
  /** It lies on its side. */
  turned: boolean;
}

/** The largest scale at which the boxes fit a square of `side` texels with `gap` between them, and their places. */
export function pack(boxes: Box[], side: number, gap: number) {
  const orders = [
    (box: Box) => Math.max(box.width, box.height),
    (box: Box) => Math.min(box.width, box.height),
    (box: Box) => box.width * box.height,
  ].map(size => boxes.map((_, i) => i).sort((a, b) => size(boxes[b]) - size(boxes[a])));
  let best: { scale: number; places: PackedBox[] } | undefined;
  for (const order of orders) {
    // The boxes can't cover more than the square.
    let most = side / Math.sqrt(boxes.reduce((sum, box) => sum + box.width * box.height, 0));
    let least = best?.scale ?? 0.1 * most;
    for (let i = 0; i < 14; i++) {
      const scale = (least + most) / 2;
      const places = tryScale(boxes, order, scale, side, gap);
      if (places) {
        best = { scale, places };
        least = scale;
      } else most = scale;
    }
  }
  if (!best) throw new Error(`pack: ${boxes.length} boxes don't fit ${side} texels`);
  return best;
}

/** Lays each box where its top stays lowest, on the skyline of those before it. */
function tryScale(boxes: Box[], order: number[], scale: number, side: number, gap: number) {
  const skyline = new Uint16Array(side);
  const places: PackedBox[] = [];
  for (const index of order) {
    let best: (PackedBox & { top: number; width: number }) | undefined;
    for (const turned of [false, true]) {
      const { width, height } = texels(boxes[index], scale, turned);
      const [w, h] = [width + gap, height + gap];
      for (let x = 0; x + w <= side; x++) {
        // Only where the skyline steps can a box lie snugly.
        if (x > 0 && skyline[x] === skyline[x - 1]) continue;
        let y = 0;
        for (let i = x; i < x + w && y + h < (best?.top ?? side + 1); i++) y = Math.max(y, skyline[i]);
        if (y + h < (best?.top ?? side + 1)) best = { x, y, turned, top: y + h, width: w };
      }
    }
    if (!best) return undefined;
    skyline.fill(best.top, best.x, best.x + best.width);
    places[index] = { x: best.x + gap / 2, y: best.y + gap / 2, turned: best.turned };
  }
  return places;
}

/** A box in whole texels; even the thinnest gets a few. */
export function texels({ width, height }: Box, scale: number, turned: boolean): Box {
  const [w, h] = turned ? [height, width] : [width, height];
  return { width: Math.max(4, Math.ceil(w * scale)), height: Math.max(4, Math.ceil(h * scale)) };
}
