struct CdlodVertex {
  worldXZ: vec2f,
  spacing: f32,
  morphK: f32,
  lod: f32,
  size: f32,
};

// Lattice line numbers of a node's vertex. Quarters drawn at their parent's level have vertices between
// the parent's lines; rounding down merges them, so that no crack opens.
fn cdlodLine(node: vec4f, grid: vec2f) -> vec2f {
  return floor((node.xy + grid * node.z) / cdlod.morph[u32(node.w)].z + 0.001);
}

fn cdlodSnapped(node: vec4f, grid: vec2f) -> vec2f {
  return cdlodLine(node, grid) * cdlod.morph[u32(node.w)].z;
}

// Odd lattice lines slide onto their even neighbours as the vertex nears the end of its level's range.
fn cdlodMorph(node: vec4f, grid: vec2f, viewPos: vec3f, y0: f32) -> CdlodVertex {
  let level = cdlod.morph[u32(node.w)];
  let line = cdlodLine(node, grid);
  let point = line * level.z;
  let distance = distance(viewPos, vec3f(point.x, y0, point.y));
  let k = clamp((distance - level.x) * level.y, 0.0, 1.0);
  let odd = fract(line * 0.5) * 2.0;
  // Scaled last, so that a merged vertex is the coarser level's to the last bit: no crack opens.
  return CdlodVertex((line - odd * k) * level.z, level.z * (k + 1.0), k, node.w, node.z);
}
