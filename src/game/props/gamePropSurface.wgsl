// The pattern in vAux.z: 0 plain, 1 wood along y, 2 cloth, 3 skin, 4 cork, 5 rusty paint, 6 wood along x,
// 7 wood along z, 8 carbon, 9 thread, 10 foam, 11 braid, 12 machined, 13 knurled, 14 rubber.
let L = in.vs.vLocal;
let around = atan2(L.x, L.z);
let radius = length(L.xz);
let widthY = fwidth(L.y);
let weaveWidth = fwidth(L.x + L.y);
let latheWidth = fwidth(5000.0 * radius + 800.0 * L.y);
let dPdx = dpdx(in.P);
let dPdy = dpdy(in.P);
var g = GameProp(s.albedo, in.vs.vAux.x, in.vs.vAux.y, 0.0, 0.0, 0.0);
switch i32(in.vs.vAux.z + 0.5) {
  case 1: { gpTimber(&g, L.xzy, in.P, in.N); }
  case 6: { gpTimber(&g, L.yzx, in.P, in.N); }
  case 7: { gpTimber(&g, L, in.P, in.N); }
  case 2: {
    let weave = sin(900.0 * L.x) * sin(900.0 * (L.y + L.z)) * (1.0 - smoothstep(0.002, 0.006, weaveWidth));
    let fade = gpFbm(2.5 * in.P);
    g.color *= mix(0.8, 1.08, fade) * (1.0 + 0.04 * weave);
    g.height = 0.0003 * weave + 0.002 * fade;
  }
  case 3: {
    let blush = gpFbm(22.0 * L);
    g.color *= mix(0.85, 1.1, blush) * vec3f(1.0, mix(0.94, 1.0, blush), mix(0.92, 1.0, blush));
    g.roughness = 0.55;
    g.height = 0.0008 * blush;
  }
  case 4: {
    let speck = gpNoise(700.0 * L);
    g.color *= mix(0.7, 1.1, speck);
    g.height = 0.0004 * speck;
  }
  case 5: {
    let rust = smoothstep(0.55, 0.75, gpFbm(in.P * vec3f(3.0, 0.8, 3.0)));
    g.color = mix(g.color, vec3f(0.23, 0.1, 0.04), 0.8 * rust);
    g.roughness = mix(g.roughness, 0.85, rust);
  }
  case 8: {
    let w = 700.0 * L.y;
    let weave = sin(18.0 * around + w) * sin(18.0 * around - w) * gpFine(700.0 * widthY);
    g.color *= (1.0 + 0.09 * weave) * mix(0.94, 1.04, gpNoise(vec3f(0.0, 3.0 * L.y, 0.0)));
    g.height = 0.00004 * weave;
    g.clearcoat = 1.0;
    g.clearcoatRoughness = 0.05;
  }
  case 9: {
    let turns = sin(3200.0 * L.y + 0.16 * around) * gpFine(3200.0 * widthY);
    g.color *= (1.0 + 0.12 * turns) * mix(0.92, 1.06, gpNoise(300.0 * L));
    g.height = 0.00003 * turns;
    g.clearcoat = 1.0;
    g.clearcoatRoughness = 0.04;
  }
  case 10: {
    let pore = smoothstep(0.72, 0.9, gpNoise(2600.0 * L));
    let grime = gpFbm(60.0 * L);
    g.color *= (1.0 - 0.35 * pore) * mix(0.85, 1.08, grime);
    g.roughness = clamp(g.roughness - 0.12 * grime, 0.55, 1.0);
    g.height = -0.0002 * pore;
  }
  case 11: {
    let fine = gpFine(1500.0 * widthY);
    let strands = 0.5 + 0.5 * sin(60.0 * around + 1500.0 * L.y);
    g.color *= mix(0.8, 1.08, mix(0.5, strands, fine));
    g.height = 0.00006 * strands * fine;
  }
  case 12: {
    let turned = sin(5000.0 * radius + 800.0 * L.y) * gpFine(latheWidth);
    g.color *= 1.0 + 0.03 * turned;
    g.roughness = clamp(g.roughness + 0.05 * turned + 0.06 * (gpNoise(150.0 * L) - 0.5), 0.12, 0.9);
  }
  case 13: {
    let w = 900.0 * L.y;
    let knurl = abs(sin(24.0 * around + w)) * abs(sin(24.0 * around - w)) * gpFine(900.0 * widthY);
    g.color *= 0.85 + 0.25 * knurl;
    g.height = 0.00012 * knurl;
  }
  case 14: {
    let scuff = gpFbm(250.0 * L);
    g.color *= mix(0.9, 1.15, scuff);
    g.roughness = clamp(g.roughness + 0.2 * (scuff - 0.5), 0.6, 1.0);
  }
  default: {}
}
s.albedo = g.color;
s.roughness = g.roughness;
s.metalness = g.metalness;
s.clearcoat = g.clearcoat;
s.clearcoatRoughness = g.clearcoatRoughness;
s.normal = gpBump(dPdx, dPdy, in.N, dpdx(g.height), dpdy(g.height));
