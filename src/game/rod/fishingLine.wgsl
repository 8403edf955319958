let t = v.aLine.x;
let P = mix(mix(mat.lineA, mat.lineCtl, t), mix(mat.lineCtl, mat.lineB, t), t);
let tangent = normalize(mix(mat.lineCtl - mat.lineA, mat.lineB - mat.lineCtl, t) + vec3f(1e-6, 0.0, 0.0));
let toCamera = frame.cameraPos - P;
let across = normalize(cross(tangent, toCamera) + vec3f(0.0, 1e-6, 0.0));
// A pixel wide at any distance: a thinner line would miss some pixels, and break into dashes.
let halfPixel = length(toCamera) / (frame.proj[1][1] * frame.resolution.y);
let offset = across * v.aLine.y * max(0.0006, halfPixel);
v.useWorld = true;
v.worldPos = P + offset;
v.prevWorldPos = mix(mix(mat.lineWasA, mat.lineWasCtl, t), mix(mat.lineWasCtl, mat.lineWasB, t), t) + offset;
v.worldNormal = normalize(toCamera);
