let part = in.vs.vMat.x;
let isBark = vegIsBark(part);
// The species' own leaves and colours come at run time.
let leaf = vegLeafSample(in.uv, select(0.0, 2.0, vegIsShrubPart(part)));
let threshold = vegCoverageThreshold(in.uv);
if (!isBark && leaf.x <= threshold) { discard; }
let grain = 0.6 * vegNoise(in.uv * vec2f(30.0, 2.5)) + 0.4 * vegNoise(in.uv * vec2f(6.0, 0.7));
let bright = select(leaf.y, 0.5 * grain + 0.4, isBark);
