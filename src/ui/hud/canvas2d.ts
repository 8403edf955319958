export interface PreparedCanvas {
  readonly context: CanvasRenderingContext2D;
  /** displayed size, in which the drawing is done */
  readonly width: number;
  readonly height: number;
}

export type DisplayedSize = Readonly<Pick<HTMLCanvasElement, 'clientWidth' | 'clientHeight'>>;

/**
 * Clears a canvas for drawing in its displayed size; nothing when it isn't displayed. To ask for that size lays out
 * the whole page: who draws often passes the size that it had before.
 */
export function prepareCanvas(
  canvas: HTMLCanvasElement,
  { clientWidth: width, clientHeight: height }: DisplayedSize = canvas,
): PreparedCanvas | undefined {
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
