let net = netLook(in.uv, data.z);
s.alpha = 0.95 * mix(net.cover, 0.25, net.far);
s.albedo = tint * net.shade * mix(1.0, 0.85, net.far);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, net.slope);
