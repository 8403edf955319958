let net = netLook(in.uv, data.z);
// The net hangs in folds, three layers deep on average, which show most where its twines blur into a mean.
let fold = 19.0 * in.uv.x + 1.7 * sin(1.3 * in.uv.y + 5.0 * in.uv.x + 40.0 * data.x);
let depth = 1.9 * sin(fold) + 1.1 * sin(2.3 * fold + 2.0 * in.uv.y);
let layers = 3.0 + mix(0.5, 1.0, net.far) * depth;
s.alpha = 0.95 * (1.0 - pow(1.0 - mix(net.cover, 0.21, net.far), layers));
s.albedo = tint * net.shade * mix(1.0, 0.85, net.far);
let slope = net.slope + vec2f(0.3 * cos(fold), 0.0);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
