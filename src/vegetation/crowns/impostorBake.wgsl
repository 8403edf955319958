let part = in.vs.vMat.x;
let isBark = vegIsBark(part);
// The species' own leaves and colours come at run time.
let leaf = vegLeafSample(in.uv, select(0.0, 2.0, vegIsShrubPart(part)));
let threshold = vegCoverageThreshold(in.uv);
// The sun reaches the ends of the twigs, and between them one looks into the crown's shade.
let tuft = 0.6 * perlin3(1.4 * in.vs.vLocalP) + 0.4 * perlin3(3.5 * in.vs.vLocalP);
if (!isBark && (leaf.x <= threshold || tuft < -0.24)) { discard; }
let grain = 0.6 * vegNoise(in.uv * vec2f(30.0, 2.5)) + 0.4 * vegNoise(in.uv * vec2f(6.0, 0.7));
let bright = select(leaf.y * (1.0 + 1.6 * tuft), 0.5 * grain + 0.4, isBark);
