// How boards join: what a wall or a deck shows of them. `u` runs along the part, `v` across it, in metres.

const WOOD_LAP_SIDING: i32 = 1;
const WOOD_BATTENS: i32 = 2;
const WOOD_TONGUE_AND_GROOVE: i32 = 3;
const WOOD_LOUVRE: i32 = 4;
const WOOD_PLANKS: i32 = 5;
const WOOD_BOARDS: i32 = 6;
const WOOD_DECK: i32 = 7;
const WOOD_GLASS: i32 = 9;

struct WoodSiding {
  // Number of the board.
  board: f32,
  // Factor on the colour.
  shade: f32,
  slope: vec2f,
}

fn woodIsWall(kind: i32) -> bool {
  return kind >= WOOD_LAP_SIDING && kind <= WOOD_TONGUE_AND_GROOVE;
}

// 1 while a module of boards is large on screen, 0 where it would flicker.
fn woodFade(a: f32, b: f32, width: f32) -> f32 {
  return 1.0 - smoothstep(a, b, width);
}

// A groove at the start of each module.
fn woodGroove(f: f32, half: f32) -> f32 {
  return select(select(0.0, 1.0, f < 2.0 * half), -1.0, f < half);
}

// fw is the size of a pixel.
fn woodSiding(kind: i32, uv: vec2f, fw: vec2f) -> WoodSiding {
  switch (kind) {
    case WOOD_LAP_SIDING: {
      let f = fract(uv.y / 0.2);
      let fade = woodFade(0.02, 0.07, fw.y);
      let shade = mix(0.92, mix(0.45, 1.03, smoothstep(0.0, 0.09, f)) - 0.07 * f, fade);
      return WoodSiding(floor(uv.y / 0.2), shade, vec2f(0.0, fade * select(-0.14, -2.4, f < 0.07)));
    }
    case WOOD_BATTENS: {
      let f = fract(uv.x / 0.42);
      let fade = woodFade(0.03, 0.09, fw.x);
      let shade = select(mix(1.0, 0.7, 1.0 - smoothstep(0.12, 0.2, f)), 1.06, f <= 0.12);
      let slope = select(select(0.0, 2.0, abs(f - 0.112) < 0.012), -2.0, f < 0.015);
      return WoodSiding(floor(uv.x / 0.42), mix(0.95, shade, fade), vec2f(fade * slope, 0.0));
    }
    case WOOD_TONGUE_AND_GROOVE: {
      let f = fract(uv.x / 0.14);
      let fade = woodFade(0.015, 0.05, fw.x);
      let shade = mix(0.96, mix(0.6, 1.0, smoothstep(0.0, 0.06, f)), fade);
      return WoodSiding(floor(uv.x / 0.14), shade, vec2f(fade * woodGroove(f, 0.03), 0.0));
    }
    case WOOD_LOUVRE: {
      let f = fract(uv.y / 0.07);
      let fade = woodFade(0.008, 0.03, fw.y);
      let shade = mix(0.8, mix(0.42, 1.05, smoothstep(0.0, 0.8, f)), fade);
      return WoodSiding(0.0, shade, vec2f(0.0, fade * select(-1.0, 1.2, f > 0.85)));
    }
    case WOOD_PLANKS: {
      let f = fract(uv.y / 0.105);
      let fade = woodFade(0.012, 0.04, fw.y);
      let shade = mix(0.95, mix(0.58, 1.0, smoothstep(0.0, 0.07, f)), fade);
      return WoodSiding(floor(uv.y / 0.105), shade, vec2f(0.0, fade * woodGroove(f, 0.035)));
    }
    case WOOD_BOARDS: {
      let f = fract(uv.y / 0.16);
      let fade = woodFade(0.015, 0.05, fw.y);
      let shade = mix(0.95, mix(0.5, 1.0, smoothstep(0.0, 0.05, f)), fade);
      return WoodSiding(floor(uv.y / 0.16), shade, vec2f(0.0));
    }
    default: {
      return WoodSiding(0.0, 1.0, vec2f(0.0));
    }
  }
}

// Nail heads of a deck board, and the rust that has bled from them along the grain.
fn woodNails(uv: vec2f, px: f32) -> vec2f {
  let u = 0.8 * (fract((uv.x - 0.1) / 0.8 + 0.5) - 0.5);
  let v = min(abs(uv.y - 0.045), abs(uv.y - 0.155));
  let head = (1.0 - smoothstep(0.0045, 0.0075, length(vec2f(u, v)))) * woodFade(0.0015, 0.004, px);
  return vec2f(head, 1.0 - smoothstep(0.0, 0.05, length(vec2f(0.3 * u, 1.4 * v))));
}
