// Squares of wire in a frame, or diamonds of net.
let uv = in.uv;
let size = in.vs.vAux.xy;
let net = boatIsPattern(in.vs.vAux.z, 1.0);
let q = mix(uv / 0.038, vec2f(uv.x + uv.y, uv.x - uv.y) * 0.7071 / 0.05, net);
let edge = mix(0.5 - 0.0045 / 0.038, 0.5 - 0.002 / 0.05, net);
let width = fwidth(q);
let fromMiddle = abs(fract(q) - 0.5);
let lines = smoothstep(vec2f(edge) - width, vec2f(edge), fromMiddle);
let isInside = all(uv >= vec2f(0.014)) && all(uv <= size - 0.014);
let border = select(1.0, 0.0, isInside) * (1.0 - net);
s.alpha = max(max(lines.x, lines.y), border);
s.albedo = in.color.rgb * mix(1.0, 0.8, border);
