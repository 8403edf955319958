let net = netLook(in.uv, data.z);
// Where twines blur into a mean, one sees the folds in which the net hangs: three layers deep on average.
let fold = 19.0 * in.uv.x + 1.7 * sin(1.3 * in.uv.y + 5.0 * in.uv.x + 40.0 * data.x);
let wave = vec2f(sin(fold), sin(2.3 * fold + 2.0 * in.uv.y));
let layers = 3.0 + net.far * (1.9 * wave.x + 1.1 * wave.y);
s.alpha = 0.95 * (1.0 - pow(1.0 - mix(net.cover, 0.21, net.far), layers));
s.albedo = tint * net.shade * mix(1.0, 0.85, net.far);
let slope = net.slope + vec2f(0.3 * cos(fold), 0.0);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
