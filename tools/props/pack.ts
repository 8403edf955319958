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

/** How much wider than high texels may become where that fills the square better. */
const SQUASHES = [1, 0.93, 1.08, 0.87, 1.15];

/** Texels to a metre. */
export interface Scale {
  x: number;
  y: number;
}

/** The largest scale at which the boxes fit a square of `side` texels with `gap` between them, and their places. */
export function pack(boxes: Box[], side: number, gap: number) {
  const area = boxes.reduce((sum, box) => sum + box.width * box.height, 0);
  const orders = [(box: Box) => Math.max(box.width, box.height), (box: Box) => box.width * box.height].map(
    size => boxes.map((_, i) => i).sort((a, b) => size(boxes[b]) - size(boxes[a])),
  );
  let best: { density: number; scale: Scale; places: PackedBox[] } | undefined;
  for (const squash of SQUASHES) {
    for (const order of orders) {
      // The boxes can't cover more than the square; less than what is known already is of no use.
      let most = side / Math.sqrt(area);
      let least = best?.density ?? 0.1 * most;
      while (most / least > 1.005) {
        const density = (least + most) / 2;
        const scale = { x: density * squash, y: density / squash };
        const places = tryScale(boxes, order, scale, side, gap);
        if (places) {
          best = { density, scale, places };
          least = density;
        } else most = density;
      }
    }
  }
  if (!best) throw new Error(`pack: ${boxes.length} boxes don't fit ${side} texels`);
  return best;
}

/** Lays each box where its top stays lowest, on the skyline of those before it. */
function tryScale(boxes: Box[], order: number[], scale: Scale, side: number, gap: number) {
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
export function texels({ width, height }: Box, scale: Scale, turned: boolean): Box {
  const [w, h] = turned ? [height, width] : [width, height];
  return { width: Math.max(4, Math.ceil(w * scale.x)), height: Math.max(4, Math.ceil(h * scale.y)) };
}
