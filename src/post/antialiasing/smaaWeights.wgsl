// Looks of two texels each that a search takes along an edge.
const SMAA_STEPS = 8;

// Between texel centres a look tells several edges at once.
fn smaaEdgesAt(uv: vec2f) -> vec2f {
  return textureSampleLevel(aaEdges, smpLinearClamp, uv, 0.0).rg;
}

// Where the edge ends on which `start` lies.
fn smaaEnd(start: vec2f, direction: vec2f, texel: vec2f) -> vec2f {
  var p = start;
  // x: the edges that cross the way, y: those along it.
  var edges = vec2f(0.0, 1.0);
  for (var i = 0; i < SMAA_STEPS && edges.y > 0.8281 && edges.x == 0.0; i++) {
    let found = smaaEdgesAt(p);
    edges = select(found.yx, found, direction.x != 0.0);
    p += 2.0 * direction * texel;
  }
  let levels = vec2i(round(edges * 32.0));
  let column = levels.x + select(0, 33, direction.x + direction.y > 0.0);
  let belonging = 255.0 * textureLoad(aaSearch, vec2i(column, levels.y), 0).r;
  return p + (belonging - 3.25) * direction * texel;
}

// What the outline takes from the texels on both sides of an edge: distances to its ends, and their crossings.
fn smaaArea(distances: vec2f, crossings: vec2f) -> vec2f {
  let p = 16.0 * round(4.0 * crossings) + sqrt(abs(distances)) + 0.5;
  return textureSampleLevel(aaArea, smpLinearClamp, p / vec2f(textureDimensions(aaArea)), 0.0).rg;
}

fn fragment(in: FSIn) -> vec4f {
  let texel = 1.0 / vec2f(textureDimensions(aaEdges));
  let uv = in.uv;
  let edges = textureLoad(aaEdges, vec2i(in.pos.xy), 0).rg;
  var weights = vec4f(0.0);
  if (edges.g > 0.0) {
    let left = smaaEnd(uv + texel * vec2f(-0.25, -0.125), vec2f(-1.0, 0.0), texel).x;
    let right = smaaEnd(uv + texel * vec2f(1.25, -0.125), vec2f(1.0, 0.0), texel).x;
    let y = uv.y - 0.25 * texel.y;
    let crossings = vec2f(smaaEdgesAt(vec2f(left, y)).r, smaaEdgesAt(vec2f(right + texel.x, y)).r);
    weights = vec4f(smaaArea((vec2f(left, right) - uv.x) / texel.x, crossings), 0.0, 0.0);
  }
  if (edges.r > 0.0) {
    let up = smaaEnd(uv + texel * vec2f(-0.125, -0.25), vec2f(0.0, -1.0), texel).y;
    let down = smaaEnd(uv + texel * vec2f(-0.125, 1.25), vec2f(0.0, 1.0), texel).y;
    let x = uv.x - 0.25 * texel.x;
    let crossings = vec2f(smaaEdgesAt(vec2f(x, up)).g, smaaEdgesAt(vec2f(x, down + texel.y)).g);
    weights = vec4f(weights.rg, smaaArea((vec2f(up, down) - uv.y) / texel.y, crossings));
  }
  return weights;
}
