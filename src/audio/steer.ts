const targets = new WeakMap<AudioParam, number>();

/** Metres by which a source may be misplaced; a share of its place would be a metre and more far out in the bay. */
const MISPLACED = 0.01;

/**
 * Lets a parameter approach a value with time constant `tau`. It remembers where it was last sent: a mix that
 * stays as it is costs nothing. Changes up to `unheard` aren't sent, which are 0.4 % unless told.
 */
export function steer(
  context: BaseAudioContext,
  param: AudioParam,
  value: number,
  tau: number,
  unheard?: number,
) {
  if (!Number.isFinite(value)) return;
  const last = targets.get(param);
  if (last !== undefined && Math.abs(value - last) <= (unheard ?? 0.004 * Math.abs(last) + 1e-6)) return;
  targets.set(param, value);
  param.setTargetAtTime(value, context.currentTime, tau);
}

/** Moves a source of sound, or the listener. */
export function moveTo(
  context: BaseAudioContext,
  node: PannerNode | AudioListener,
  x: number,
  y: number,
  z: number,
  tau = 0.05,
) {
  // Some browsers can only put them there at once.
  if (!node.positionX) return node.setPosition(x, y, z);
  steer(context, node.positionX, x, tau, MISPLACED);
  steer(context, node.positionY, y, tau, MISPLACED);
  steer(context, node.positionZ, z, tau, MISPLACED);
}
