// What a cloud is made of. A shape is a vec4f: x the value before the edge is cut, negative outside; y the height
// in its column, from 0 at the base to 1 at the top; z and w two smooth fields that stir the details.

// Mean of a detail octave, in place of those too fine to be seen.
const CL_D_MEAN = 0.48;
const CL_EDGE = 15.0;

// Tops of the columns of small and of big cells, as a share of the layer: broad, uneven domes.
fn clSmallTop(cell: f32, top: f32, lump: f32) -> f32 {
  return top * pow(cell, 0.42) * (0.8 * lump + 0.65);
}

fn clBigTop(cell: f32, lump: f32) -> f32 {
  return pow(cell, 0.6) * (0.35 * lump + 0.7);
}

// How much of a cell the cover lets stand.
fn clCover(cell: vec2f, coverage: f32) -> vec2f {
  let threshold = 1.0 - 1.3 * coverage;
  return (cell - threshold) / max(1.0 - threshold, 0.05);
}

fn clCreaseOf(x: f32) -> f32 {
  return smoothstep(0.42, 0.64, x);
}

fn clErosionAmount(b: vec4f) -> f32 {
  return mix(0.25, 1.0, smoothstep(0.05, 0.6, b.y));
}

// Lumps above, wisps underneath.
fn clErosionField(field: f32, b: vec4f) -> f32 {
  return mix(1.0 - field, field, smoothstep(0.0, 0.08, b.y));
}

// Only the outside erodes, not the core.
fn clEroded(b: vec4f, crease: f32) -> f32 {
  return sat((b.x - crease * clErosionAmount(b) * sat(1.0 - 0.9 * b.x) - 0.012) * CL_EDGE);
}

fn clMeanCrease(b: vec4f) -> f32 {
  return clCreaseOf(clErosionField(CL_D_MEAN, b));
}

fn clMeanDensity(b: vec4f) -> f32 {
  return clEroded(b, clMeanCrease(b));
}
