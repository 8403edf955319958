let p = in.vs.vLocal;
let along = sat((p.z - HULL_AFT) / HULL_LENGTH);
let sheer = 0.98 + 0.62 * pow(along, 2.2) + 0.04 * pow2(max(1.0 - along / 0.2, 0.0));

// The boot stripe sweeps up toward the bow.
let boot = p.y - 0.06 * boatLstep(0.8, 4.3, p.z);
let bootWidth = fwidth(boot) + 1e-4;
let aboveBottom = boatLstep(-bootWidth, bootWidth, boot - 0.05);
let aboveStripe = boatLstep(-bootWidth, bootWidth, boot - 0.15);
let below = sheer - p.y;
let coveWidth = fwidth(below) + 1e-4;
let cove = boatLstep(-coveWidth, coveWidth, below - 0.1) * boatInvstep(-coveWidth, coveWidth, below - 0.122);
var color = mix(BOAT_antifouling, BOAT_navy, aboveBottom);
color = mix(color, BOAT_topsides, aboveStripe);
color = mix(color, BOAT_navy, cove);

let blotches = boatFbm(p * vec3f(0.9, 2.4, 0.9), 3);
let scum = boatInvstep(0.16, 0.09 * blotches + 0.42, boot) * aboveStripe * sat(0.6 * blotches + 0.7);
color = mix(color, BOAT_scum, 0.32 * scum);
let algae = boatLstep(-0.35, 0.03, boot) * (1.0 - aboveBottom) * sat(blotches + 0.45);
color = mix(color, BOAT_algae, 0.45 * algae);

// What the rain washes down from the rail.
let runs = boatLstep(0.3, 0.75, mx_noise_float3(vec3f(7.0 * p.z, 0.45 * p.y, 7.0 * p.x)));
let streak = runs * boatLstep(0.05, 0.2, below) * boatInvstep(0.4, 0.95, below) * aboveStripe;
color = mix(color, BOAT_streaks, 0.2 * streak);

// Traps come aboard on the starboard side, aft of the wheelhouse.
let trapSide = boatLstep(-0.2, 0.2, -p.x) * boatInvstep(-0.6, 0.2, p.z) * boatLstep(-3.7, -2.8, p.z);
let scrapes = boatLstep(0.45, 0.8, mx_noise_float3(vec3f(2.2 * p.z, 34.0 * p.y, 2.2 * p.x)));
let scuff = scrapes * boatLstep(0.13, 0.18, below) * boatInvstep(0.45, 0.7, below) * (0.8 * trapSide + 0.2);
color = mix(color, BOAT_scuffs, 0.55 * scuff);

s.albedo = color;
s.roughness = mix(mix(0.75, 0.35, aboveBottom), 0.2, aboveStripe) + 0.25 * scum + 0.3 * scuff;
s.clearcoat = aboveBottom * (1.0 - 0.5 * scum) * (1.0 - 0.6 * scuff);
s.clearcoatRoughness = 0.08 + 0.3 * scum;
