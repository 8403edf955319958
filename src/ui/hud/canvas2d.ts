export interface PreparedCanvas {
  readonly context: CanvasRenderingContext2D;
  /** displayed size, in which the drawing is done */
  readonly width: number;
  readonly height: number;
}

/** Clears a canvas for drawing in its displayed size; nothing when it isn't displayed. */
export function prepareCanvas(canvas: HTMLCanvasElement): PreparedCanvas | undefined {
  const width = canvas.clientWidth;
  const height = canvas.clientHeight;
  const context = width && height ? canvas.getContext('2d') : null;
  if (!context) return undefined;
  const ratio = Math.min(2, devicePixelRatio || 1);
  const pixelWidth = Math.round(width * ratio);
  const pixelHeight = Math.round(height * ratio);
  if (canvas.width !== pixelWidth) canvas.width = pixelWidth;
  if (canvas.height !== pixelHeight) canvas.height = pixelHeight;
  context.setTransform(ratio, 0, 0, ratio, 0, 0);
  context.clearRect(0, 0, width, height);
  return { context, width, height };
}
