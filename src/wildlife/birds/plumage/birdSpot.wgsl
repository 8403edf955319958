// One spot of a bird. Colours are written as one sees them on a screen, and raised to linear ones.
const DISPLAY = vec3f(2.2);

struct BirdSpot {
  // On the bird at rest, with its wings spread.
  at: vec3f,
  normal: vec3f,
  part: u32,
  // Whether it is on the upper face of a wing.
  isUpper: bool,
  // The way along the part, and round it; on wings from shoulder to tip and from the front back.
  u: f32,
  v: f32,
  fold: f32,
  // From 0 to 1, each bird's own: tells sexes, ages and seasons apart.
  seed: f32,
  // Of the feathers.
  noise: f32,
}

fn rise(a: f32, b: f32, x: f32) -> f32 {
  return smoothstep(a, b, x);
}

fn fall(a: f32, b: f32, x: f32) -> f32 {
  return 1.0 - smoothstep(a, b, x);
}

fn isWing(b: BirdSpot) -> bool {
  return b.part >= BIRD_UPPER_ARM && b.part <= BIRD_HAND;
}

// Distance from a place on the bird's side.
fn besideBird(b: BirdSpot, z: f32, y: f32) -> f32 {
  return distance(b.at.zy, vec2f(z, y));
}
