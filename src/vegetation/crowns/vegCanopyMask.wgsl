fn vegCanopyLeaf(in: FragInput) -> vec4f {
  return vegLeafSample(in.uv, vegLeafTile(in.vs.vIDat.w, vegIsShrubPart(in.vs.vMat.x)));
}

// L is the pixel's leaf sample.
fn vegCanopyMask(in: FragInput, L: vec4f) -> bool {
  // A card seen from its edge would be a line across the crown, so it loses most of its leaves.
  let cardN = normalize(cross(dpdx(in.P), dpdy(in.P)));
  let edgeOn = 1.0 - smoothstep(0.08, 0.35, abs(dot(cardN, in.V)));
  let threshold = vegCoverageThreshold(in.uv) + 0.45 * edgeOn;
  if (!vegIsBark(in.vs.vMat.x) && L.x <= threshold) { return false; }
#if PASS_DEPTH
  // The vertices have thinned it out.
  return true;
#else
  let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, in.vs.vIDat.y < 0.0);
  return lodFadeThreshold(in.pixel) >= vegHandOver(near, length(vegParams.camPos - in.vs.vIPos));
#endif
}
