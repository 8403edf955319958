// Transforms the columns, applies the wave operators and transforms back. Two real fields ride in one complex
// number; to treat them differently a wave needs its mirror image, which lies in the mirrored column. So a
// workgroup takes both. The workgroups beyond the last pair measure the water beside the hull.

// How strongly water of each depth pulls back a wave of this length.
fn wakeOperators(column: u32, row: u32) -> vec4f {
  let index = vec2i(i32(column), i32(row));
  let folded = select(index, index - WAKE_N, index >= vec2i(WAKE_HALF));
  let k = length(vec2f(folded)) * TWO_PI / WAKE_SIZE;
  // tanh(k·depth) for 6 m, 1.8 m and 0.6 m out of a single power.
  let e = exp(-1.2 * k);
  let e3 = e * e * e;
  let tails = vec3f(e3 * e3 * e3 * e, e3, e);
  return k * vec4f(1.0, (1.0 - tails) / (1.0 + tails)) / f32(WAKE_N * WAKE_N);
}

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) local: u32, @builtin(workgroup_id) group: vec3u) {
  if (group.x > WAKE_HALF) {
    wakeMeasureNearField((group.x - WAKE_HALF - 1u) * WG_X + local);
    return;
  }
  let line = local / FFT_LINE_THREADS;
  let t = local % FFT_LINE_THREADS;
  let column = select(group.x, (WAKE_N - group.x) & WAKE_MASK, line == 1u);
  var v: array<vec4f, FFT_VALUES>;
  for (var m = 0u; m < FFT_VALUES; m++) {
    v[m] = wakeSpec[(t + m * FFT_LINE_THREADS) * WAKE_N + column];
  }
  fftLine(&v, line, t);

  for (var m = 0u; m < FFT_VALUES; m++) {
    v[m] = v[m].yxwz;
    fftShared[fftSlot(line, t + m * FFT_LINE_THREADS)] = v[m];
  }
  workgroupBarrier();
  for (var m = 0u; m < FFT_VALUES; m++) {
    let row = t + m * FFT_LINE_THREADS;
    let mirrored = fftShared[fftSlot(1u - line, (WAKE_N - row) & WAKE_MASK)] * vec4f(1.0, -1.0, 1.0, -1.0);
    let pull = wakeOperators(column, row);
    let both = 0.5 * (pull.xz + pull.yw);
    let apart = 0.5 * (pull.xz - pull.yw);
    v[m] = v[m] * both.xxyy + mirrored * apart.xxyy;
  }
  workgroupBarrier();
  fftLine(&v, line, t);

  // The first and the middle column are their own mirror images.
  if (line == 1u && column == group.x) {
    return;
  }
  for (var m = 0u; m < FFT_VALUES; m++) {
    wakeSpec[(t + m * FFT_LINE_THREADS) * WAKE_N + column] = v[m];
  }
}
