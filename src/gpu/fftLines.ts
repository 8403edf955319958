import { wgslFloat } from './wgslText.ts';

export interface FftLinesOptions {
  /** Values in a line, a power of two. */
  size: number;
  /** Values that one thread keeps in registers, a power of two; more of them mean fewer barriers. */
  values: number;
  /** Lines that one workgroup transforms side by side. */
  lines: number;
}

/** A complex factor of a butterfly, as an angle in turns. */
function timesTurn(value: string, turn: number): string {
  if (turn === 0) return value;
  if (turn === 0.25) return `fftTimesI(${value})`;
  const angle = 2 * Math.PI * turn;
  return `fftCmul2(${value}, vec2f(${wgslFloat(Math.cos(angle))}, ${wgslFloat(Math.sin(angle))}))`;
}

function reverseBits(index: number, count: number): number {
  let reversed = 0;
  for (let bit = 1; bit < count; bit *= 2) reversed = reversed * 2 + (index & bit ? 1 : 0);
  return reversed;
}

/** The transform of `radix` variables `a0, a1, …` in place; result r ends in variable `reverseBits(r)`. */
function butterflies(radix: number): string[] {
  const text: string[] = [];
  for (let half = radix / 2; half >= 1; half /= 2) {
    for (let start = 0; start < radix; start += 2 * half) {
      for (let i = start; i < start + half; i++) {
        const difference = timesTurn('d', (i - start) / (2 * half));
        text.push(`d = a${i} - a${i + half}; a${i} += a${i + half}; a${i + half} = ${difference};`);
      }
    }
  }
  return text;
}

/** Turns the variables by the angles that join this pass to the ones before. */
function twiddles(radix: number, done: number): string[] {
  const text = [`let w1 = fftTurn(f32(k) * ${wgslFloat((2 * Math.PI) / (done * radix))});`];
  for (let r = 1; r < radix; r++) {
    // Powers by halves keep the rounding error at the logarithm of r.
    if (r > 1) text.push(`let w${r} = fftCmul(w${r >> 1}, w${r - (r >> 1)});`);
    text.push(`a${r} = fftCmul2(a${r}, w${r});`);
  }
  return text;
}

/**
 * WGSL for inverse Fourier transforms (positive exponent, nothing divided) of lines of values that lie in
 * registers. A value is a vec4f, two complex numbers that travel together. Barriers cost most of a
 * transform, so a thread does whole small transforms by itself and the threads of a line meet only between
 * them.
 *
 * `fftLine(&v, line, t)` transforms a line in place: thread t of the line holds value t + m·FFT_LINE_THREADS
 * in v[m], before and after. All threads of the workgroup call it together. Afterwards each thread may use
 * the shared places `fftSlot(line, i)` of its own values at once; other threads' places, and the next
 * transform, need a `workgroupBarrier()` first. For a forward transform swap real and imaginary parts
 * (v.yxwz) before and after.
 */
export function fftLines({ size, values, lines }: FftLinesOptions): string {
  const threads = size / values;
  const body: string[] = [];
  let done = 1;
  while (done < size) {
    const radix = Math.min(values, size / done);
    const last = done * radix === size;
    const groups = values / radix;
    for (let g = 0; g < groups; g++) {
      body.push('{', `let j = t + ${g * threads}u;`, `let k = j % ${done}u;`, 'var d: vec4f;');
      for (let r = 0; r < radix; r++) body.push(`var a${r} = (*v)[${g + r * groups}];`);
      if (done > 1) body.push(...twiddles(radix, done));
      body.push(...butterflies(radix));
      const first = `(j - k) * ${radix}u + k`;
      for (let r = 0; r < radix; r++) {
        const result = `a${reverseBits(r, radix)}`;
        if (last) body.push(`(*v)[${g + r * groups}] = ${result};`);
        else body.push(`fftShared[fftSlot(line, ${first} + ${r * done}u)] = ${result};`);
      }
      body.push('}');
    }
    done *= radix;
    if (last) break;
    body.push('workgroupBarrier();');
    for (let m = 0; m < values; m++) body.push(`(*v)[${m}] = fftShared[fftSlot(line, t + ${m * threads}u)];`);
    if (done * Math.min(values, size / done) < size) body.push('workgroupBarrier();');
  }
  // One place in seventeen stays empty, so that neighbouring threads meet different memory banks.
  const stride = size + size / 16;
  return `
const FFT_VALUES = ${values}u;
const FFT_LINE_THREADS = ${threads}u;
var<workgroup> fftShared: array<vec4f, ${lines * stride}>;

fn fftCmul(a: vec2f, b: vec2f) -> vec2f {
  return vec2f(a.x * b.x - a.y * b.y, a.x * b.y + a.y * b.x);
}

fn fftCmul2(v: vec4f, w: vec2f) -> vec4f {
  return v * w.x + vec4f(-v.y, v.x, -v.w, v.z) * w.y;
}

// Unit complex number of an angle from 0 to π, as a series: some adapters' sine is good to four digits only.
fn fftTurn(angle: f32) -> vec2f {
  let x = 0.5 * angle;
  let q = x * x;
  let c = 1.0 - q / 2.0 * (1.0 - q / 12.0 * (1.0 - q / 30.0 * (1.0 - q / 56.0 * (1.0 - q / 90.0))));
  let s = x * (1.0 - q / 6.0 * (1.0 - q / 20.0 * (1.0 - q / 42.0 * (1.0 - q / 72.0))));
  return vec2f(c * c - s * s, 2.0 * c * s);
}

fn fftTimesI(v: vec4f) -> vec4f {
  return vec4f(-v.y, v.x, -v.w, v.z);
}

fn fftSlot(line: u32, i: u32) -> u32 {
  return line * ${stride}u + i + (i >> 4u);
}

fn fftLine(v: ptr<function, array<vec4f, ${values}>>, line: u32, t: u32) {
  ${body.join('\n  ')}
}
`;
}
