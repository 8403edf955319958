/** Metres below the sea level: under the deepest wave troughs. */
const SUBMERGED_DEPTH = 2.5;

/**
 * Whether the water will cover this fragment: seen from above, the sea shows the refraction image at the
 * end of the bent ray and never the fragment's own colour. Near the screen's edge the refraction image ends,
 * so fragments there are shaded in full.
 */
fn submergedHidden(P: vec3f) -> bool {
  let sea = frame.seaLevel;
  let eye = frame.cameraPos;
  if (P.y > sea - SUBMERGED_DEPTH || eye.y < sea + 1.0) { return false; }
  let V = normalize(P - eye);
  let entry = eye + V * ((eye.y - sea) / max(-V.y, 0.0001));
  let T = refract(V, vec3f(0.0, 1.0, 0.0), 1.0 / 1.333);
  let travel = normalize(vec3f(T.x, min(T.y, -0.08), T.z));
  let L = (sea - P.y) / max(-travel.y, 0.04);
  let c = frame.viewProj * vec4f(entry + travel * min(L, 80.0), 1.0);
  let uv = c.xy / max(c.w, 0.0001) * vec2f(0.5, -0.5) + 0.5;
  return all(uv > vec2f(0.1)) && all(uv < vec2f(0.9)) && c.w > 0.0;
}

/**
 * The same for all four pixels that share their derivatives: where one of them is shaded, all are, or its texture
 * reads would go wrong.
 */
fn submergedQuadHidden(P: vec3f) -> bool {
  let own = select(0.0, 1.0, submergedHidden(P));
  let row = select(0.0, own, dpdxFine(own) == 0.0);
  return row == 1.0 && dpdyFine(row) == 0.0;
}
