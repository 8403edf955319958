let aux = in.vs.vAux;
let uv = in.uv;
let lamp = in.color.rgb;
var light = vec3f(0.0);
switch i32(round(aux.z)) {
  case 0: { light = lamp * mat.navOn * (7.0 * frame.night + 1.5); }
  case 1: { light = boatRadar(uv); }
  case 2: { light = boatPlotter(uv); }
  case 3: { light = boatGauge(uv, in.vs.vLocal.x); }
  case 4: { light = lamp * (9.0 * frame.night + 0.02); }
  case 5: { light = lamp * (2.2 * frame.night + 0.02); }
  case 6: { light = lamp * (0.5 * frame.night + 0.45); }
  default: {}
}
s.albedo = 0.06 * lamp;
s.emissive = light;
s.roughness = aux.x;
