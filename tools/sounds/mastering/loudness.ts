/** Weights of one stage of a filter, the first for what comes in. */
type Stage = readonly [b0: number, b1: number, b2: number, a1: number, a2: number];

/** The head's shelf and a high pass, after ITU-R BS.1770 at 48 kHz. */
const EAR: readonly Stage[] = [
  [1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585],
  [1, -2, 1, -1.99004745483398, 0.99007225036621],
];

/** Loudness in LUFS, ungated: most of our sounds are shorter than a gate's blocks. */
export function loudness(channels: readonly Float32Array[]): number {
  const power = channels.reduce((sum, channel) => sum + heardPower(channel), 0);
  return -0.691 + 10 * Math.log10(power + 1e-12);
}

function heardPower(channel: Float32Array): number {
  let sum = 0;
  const memory = EAR.map(() => ({ x1: 0, x2: 0, y1: 0, y2: 0 }));
  for (const sample of channel) {
    let x = sample;
    for (let stage = 0; stage < EAR.length; stage++) {
      const [b0, b1, b2, a1, a2] = EAR[stage];
      const past = memory[stage];
      const y = b0 * x + b1 * past.x1 + b2 * past.x2 - a1 * past.y1 - a2 * past.y2;
      past.x2 = past.x1;
      past.x1 = x;
      past.y2 = past.y1;
      past.y1 = y;
      x = y;
    }
    sum += x * x;
  }
  return sum / channel.length;
}
