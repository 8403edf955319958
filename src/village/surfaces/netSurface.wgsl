let net = netLook(in.uv, data.z);
// The net hangs in folds, three deep on average: where twines blur into a mean, it would be a mere breath otherwise.
let open = 1.0 - mix(net.cover, 0.21, net.far);
s.alpha = 0.95 * (1.0 - open * open * open);
s.albedo = tint * net.shade * mix(1.0, 0.85, net.far);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, net.slope);
