// An end of an edge: how far it is, and how much the luma differs there from the edge's own.
struct EdgeEnd {
  distance: f32,
  delta: f32,
}

fn findEnd(start: vec2f, texel: vec2f, edgeLuma: f32, threshold: f32) -> EdgeEnd {
  var strides = array(1.0, 1.5, 2.0, 2.0, 2.0, 4.0);
  var end = EdgeEnd(0.0, 0.0);
  for (var i = 0; i < 6; i++) {
    end.distance += strides[i];
    end.delta = aaLuma(start + texel * end.distance) - edgeLuma;
    if (abs(end.delta) >= threshold) {
      return end;
    }
  }
  // A long edge: where it ends is a guess.
  end.distance += 8.0;
  return end;
}

// Fast approximate anti-aliasing: where the luma shows an edge, the colour is taken from a point shifted
// across it, by as much as the edge's run suggests.
fn fragment(in: FSIn) -> vec4f {
  let uv = in.uv;
  let texel = 1.0 / vec2f(textureDimensions(aaSrc));
  let m = aaLuma(uv);
  let n = aaLuma(uv + texel * vec2f(0.0, -1.0));
  let e = aaLuma(uv + texel * vec2f(1.0, 0.0));
  let s = aaLuma(uv + texel * vec2f(0.0, 1.0));
  let w = aaLuma(uv + texel * vec2f(-1.0, 0.0));
  let highest = max(m, max(max(n, e), max(s, w)));
  let contrast = highest - min(m, min(min(n, e), min(s, w)));
  if (contrast < max(0.0312, 0.063 * highest)) {
    return vec4f(aaIn(uv), 1.0);
  }
  let ne = aaLuma(uv + texel * vec2f(1.0, -1.0));
  let nw = aaLuma(uv + texel * vec2f(-1.0, -1.0));
  let se = aaLuma(uv + texel * vec2f(1.0, 1.0));
  let sw = aaLuma(uv + texel * vec2f(-1.0, 1.0));

  let around = (2.0 * (n + e + s + w) + ne + nw + se + sw) / 12.0;
  let pixelBlend = pow2(smoothstep(0.0, 1.0, saturate(abs(around - m) / max(contrast, 1e-6))));

  let horizontal = 2.0 * abs(s + n - 2.0 * m) + abs(se + ne - 2.0 * e) + abs(sw + nw - 2.0 * w);
  let vertical = 2.0 * abs(e + w - 2.0 * m) + abs(se + sw - 2.0 * s) + abs(ne + nw - 2.0 * n);
  let isHorizontal = horizontal >= vertical;
  let along = select(vec2f(0.0, texel.y), vec2f(texel.x, 0.0), isHorizontal);
  var across = select(vec2f(texel.x, 0.0), vec2f(0.0, texel.y), isHorizontal);
  let positive = select(e, s, isHorizontal);
  let negative = select(w, n, isHorizontal);
  var opposite = positive;
  if (abs(positive - m) < abs(negative - m)) {
    across = -across;
    opposite = negative;
  }

  let edgeLuma = (m + opposite) * 0.5;
  let threshold = abs(opposite - m) * 0.25;
  let start = uv + across * 0.5;
  let ahead = findEnd(start, along, edgeLuma, threshold);
  let behind = findEnd(start, -along, edgeLuma, threshold);
  var nearer = ahead;
  if (behind.distance < ahead.distance) {
    nearer = behind;
  }
  let sameSide = (nearer.delta >= 0.0) == (m - edgeLuma >= 0.0);
  let edgeBlend = select(0.5 - nearer.distance / (ahead.distance + behind.distance), 0.0, sameSide);
  return vec4f(aaIn(uv + across * max(pixelBlend, edgeBlend)), 1.0);
}
