/** Cosines and sines that a transform turns by, kept for the next one of its size. */
const circles = new Map<number, { cos: Float64Array; sin: Float64Array }>();

function circle(size: number) {
  let kept = circles.get(size);
  if (!kept) {
    kept = { cos: new Float64Array(size / 2), sin: new Float64Array(size / 2) };
    for (let i = 0; i < size / 2; i++) {
      kept.cos[i] = Math.cos((2 * Math.PI * i) / size);
      kept.sin[i] = Math.sin((2 * Math.PI * i) / size);
    }
    circles.set(size, kept);
  }
  return kept;
}

/** Fourier transform in place; the length is a power of two. Twice gives the input times the length, reversed. */
export function transform(re: Float64Array, im: Float64Array): void {
  const size = re.length;
  const { cos, sin } = circle(size);
  reorder(re, im);
  for (let half = 1; half < size; half *= 2) {
    const stride = size / (2 * half);
    for (let start = 0; start < size; start += 2 * half) {
      for (let k = 0; k < half; k++) {
        const a = start + k;
        const b = a + half;
        const c = cos[k * stride];
        const s = sin[k * stride];
        const r = re[b] * c + im[b] * s;
        const i = im[b] * c - re[b] * s;
        re[b] = re[a] - r;
        im[b] = im[a] - i;
        re[a] += r;
        im[a] += i;
      }
    }
  }
}

function reorder(re: Float64Array, im: Float64Array): void {
  const size = re.length;
  for (let i = 1, j = 0; i < size; i++) {
    let bit = size >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i >= j) continue;
    [re[i], re[j]] = [re[j], re[i]];
    [im[i], im[j]] = [im[j], im[i]];
  }
}

export function powerOfTwo(atLeast: number): number {
  return 2 ** Math.ceil(Math.log2(atLeast));
}

/** One sound answered by another, as long as the first. A loop's length is a power of two. */
export function convolve(sound: Float32Array, answer: Float32Array, loop = false): Float32Array {
  const size = loop ? sound.length : powerOfTwo(sound.length + answer.length);
  const re = new Float64Array(size);
  const im = new Float64Array(size);
  re.set(sound);
  for (let i = 0; i < answer.length; i++) im[i % size] += answer[i];
  transform(re, im);
  // Both spectra came out of one transform: part them and multiply.
  const outRe = new Float64Array(size);
  const outIm = new Float64Array(size);
  for (let k = 0; k < size; k++) {
    const m = (size - k) % size;
    const soundRe = (re[k] + re[m]) / 2;
    const soundIm = (im[k] - im[m]) / 2;
    const answerRe = (im[k] + im[m]) / 2;
    const answerIm = (re[m] - re[k]) / 2;
    // Conjugate, as the way back runs through the same transform.
    outRe[k] = soundRe * answerRe - soundIm * answerIm;
    outIm[k] = -(soundRe * answerIm + soundIm * answerRe);
  }
  transform(outRe, outIm);
  const out = new Float32Array(sound.length);
  for (let i = 0; i < out.length; i++) out[i] = outRe[i] / size;
  return out;
}
