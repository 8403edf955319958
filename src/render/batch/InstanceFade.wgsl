struct batchFadeInfo {
  index: u32,
  fade: f32,
  outgoing: f32,
};

fn batchFadeEntry(kind: u32, instance: u32) -> batchFadeInfo {
  let entry = batchFadeList[batchFadeBase[kind] + instance];
  return batchFadeInfo(entry & 0xffffffu, f32((entry >> 24u) & 0x7fu) / 127.0, f32(entry >> 31u));
}
