// Display colours turned linear.
const CRITTER_GAMMA = vec3f(2.2);

const GHOST_SAND = pow(vec3f(0.8, 0.73, 0.58), CRITTER_GAMMA);
const GHOST_STRAW = pow(vec3f(0.88, 0.83, 0.7), CRITTER_GAMMA);
const GHOST_LEG = pow(vec3f(0.86, 0.82, 0.72), CRITTER_GAMMA);
const GHOST_JOINT = pow(vec3f(0.7, 0.62, 0.5), CRITTER_GAMMA);
const GHOST_CLAW = pow(vec3f(0.9, 0.87, 0.8), CRITTER_GAMMA);
const GHOST_PINCERS = pow(vec3f(0.78, 0.7, 0.75), CRITTER_GAMMA);
const GHOST_STALK = pow(vec3f(0.8, 0.75, 0.62), CRITTER_GAMMA);
const GHOST_EYE = pow(vec3f(0.04, 0.04, 0.045), CRITTER_GAMMA);

const HERMIT_SHELLS = array<vec3f, 3>(
  pow(vec3f(0.9, 0.86, 0.78), CRITTER_GAMMA),
  pow(vec3f(0.72, 0.42, 0.2), CRITTER_GAMMA),
  pow(vec3f(0.85, 0.8, 0.7), CRITTER_GAMMA),
);
const HERMIT_BANDS = array<vec3f, 3>(
  pow(vec3f(0.12, 0.11, 0.1), CRITTER_GAMMA),
  pow(vec3f(0.35, 0.18, 0.08), CRITTER_GAMMA),
  pow(vec3f(0.55, 0.35, 0.22), CRITTER_GAMMA),
);
const HERMIT_BODY = pow(vec3f(0.35, 0.12, 0.08), CRITTER_GAMMA);
const HERMIT_LEG = pow(vec3f(0.72, 0.28, 0.12), CRITTER_GAMMA);
const HERMIT_LEG_TIP = pow(vec3f(0.9, 0.78, 0.6), CRITTER_GAMMA);
const HERMIT_CLAW = pow(vec3f(0.42, 0.14, 0.4), CRITTER_GAMMA);
const HERMIT_CLAW_TIP = pow(vec3f(0.85, 0.5, 0.2), CRITTER_GAMMA);
const HERMIT_EYE = pow(vec3f(0.1, 0.08, 0.06), CRITTER_GAMMA);

const SAND_DRY = pow(vec3f(0.86, 0.79, 0.64), CRITTER_GAMMA);
const SAND_DAMP = pow(vec3f(0.66, 0.58, 0.45), CRITTER_GAMMA);
const SAND_SHAFT = pow(vec3f(0.035, 0.03, 0.025), CRITTER_GAMMA);

/** A fragment's place on its animal: `u` and `v` run along the body's surface, or along the limb. */
struct CritterPoint {
  P: vec3f,
  part: u32,
  u: f32,
  v: f32,
  seed: f32,
  noise: f32,
}

/** Colour and roughness. */
fn ghostLook(c: CritterPoint) -> vec4f {
  switch c.part {
    case CRITTER_BODY: {
      let straw = mix(GHOST_SAND, GHOST_STRAW, 0.5 * c.noise + 0.5);
      return vec4f(straw * mix(0.86, 1.04, smoothstep(0.0, 0.18, c.P.y)), 0.55);
    }
    case CRITTER_LEG: {
      return vec4f(mix(GHOST_LEG, GHOST_JOINT, 0.5 * smoothstep(0.8, 1.0, fract(c.u))), 0.55);
    }
    case CRITTER_CLAW: {
      return vec4f(mix(GHOST_CLAW, GHOST_PINCERS, smoothstep(1.6, 2.3, c.u)), 0.55);
    }
    default: {
      let eye = smoothstep(1.25, 1.4, c.u);
      return vec4f(mix(GHOST_STALK, GHOST_EYE, eye), select(0.55, 0.15, c.u > 1.3));
    }
  }
}

fn hermitShell(c: CritterPoint) -> vec3f {
  let pattern = u32(3.0 * fract(3.7 * c.seed));
  let zigzag = smoothstep(0.3, 0.7, sin(43.9824 * c.u + 1.5 * sin(40.0 * c.v)));
  let whorls = smoothstep(0.2, 0.8, sin(31.0 * c.v + 2.0 * c.noise));
  let bands = select(whorls, zigzag, pattern == 0u);
  let suture = smoothstep(0.9, 0.97, fract(c.u + 3.2 * c.v)) * smoothstep(0.05, 0.3, c.v);
  let painted = mix(HERMIT_SHELLS[pattern], HERMIT_BANDS[pattern], 0.8 * bands);
  return painted * (1.0 - 0.5 * suture) * (0.94 + 0.12 * c.noise);
}

fn hermitLook(c: CritterPoint) -> vec4f {
  switch c.part {
    case CRITTER_BODY: {
      return vec4f(mix(hermitShell(c), HERMIT_BODY, smoothstep(0.86, 0.93, c.v)), 0.45);
    }
    case CRITTER_LEG: {
      return vec4f(mix(HERMIT_LEG, HERMIT_LEG_TIP, smoothstep(2.6, 3.0, c.u)), 0.5);
    }
    case CRITTER_CLAW: {
      return vec4f(mix(HERMIT_CLAW, HERMIT_CLAW_TIP, smoothstep(2.5, 3.1, c.u)), 0.5);
    }
    default: {
      return vec4f(HERMIT_EYE, 0.5);
    }
  }
}

fn burrowLook(c: CritterPoint) -> vec4f {
  let dry = SAND_DRY * (0.95 + 0.1 * c.noise);
  let clumps = smoothstep(0.35, 0.55, mx_noise_float3(38.0 * c.P + 5.0 * c.seed));
  let sand = mix(mix(SAND_DAMP, dry, smoothstep(0.4, 0.75, c.v)), 1.06 * dry, 0.5 * clumps);
  return vec4f(mix(SAND_SHAFT, sand, smoothstep(0.2, 0.36, c.v)), 0.9);
}
