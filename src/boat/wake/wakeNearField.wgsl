// The mean height of the water close to the hull, as it moves with the boat, and where the hull covers it.
fn wakeMeasureNearField(index: u32) {
  let texel = vec2i(i32(index) % WAKE_NEAR_SIZE.x, i32(index) / WAKE_NEAR_SIZE.x);
  if (texel.y >= WAKE_NEAR_SIZE.y) {
    return;
  }
  let b = WAKE_NEAR_ORIGIN + (vec2f(texel) + 0.5) * WAKE_NEAR_TEXEL;
  let turn = wk.boatRot;
  let p = wk.boatPos + vec2f(b.x * turn.x + b.y * turn.y, b.y * turn.x - b.x * turn.y);
  let height = textureSampleLevel(wakeDisplayTex, smpLinearRepeat, p / WAKE_SIZE, 0.0).r;
  let mean = mix(wakeNearBuf[index], height, wk.nearRate);
  wakeNearBuf[index] = mean;
  let isInner = all(texel > vec2i(0)) && all(texel < WAKE_NEAR_SIZE - 1);
  let covered = select(0.0, smoothstep(0.0, 0.03, wakeHullDepth(b)), isInner);
  textureStore(wakeNearOut, texel, vec4f(mean, covered, 0.0, 0.0));
}
