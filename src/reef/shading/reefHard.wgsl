// Share of the light that passes through thin tissue.
fn reefThinness(surface: i32) -> f32 {
  switch surface {
    case REEF_grass, REEF_sargassum: { return 0.55; }
    case REEF_gorgonian, REEF_lettuce, REEF_algae: { return 0.3; }
    default: { return 0.0; }
  }
}

fn reefLookOf(p: ReefPoint, start: ReefLook, c1: vec3f, turf: vec3f) -> ReefLook {
  var look = start;
  switch p.surface {
    case REEF_rock: { return reefRock(p, start); }
    case REEF_star: { return reefStar(p, start); }
    case REEF_brain, REEF_brainWide: { return reefBrain(p, start); }
    case REEF_porites: { return reefPorites(p, start); }
    case REEF_acropora: { return reefAcropora(p, start); }
    case REEF_finger, REEF_pillar: { return reefFinger(p, start); }
    case REEF_fire: { return reefFire(p, start); }
    case REEF_plate: { return reefPlate(p, start); }
    case REEF_gorgonian: { return reefGorgonian(p, start); }
    case REEF_sponge: { return reefSponge(p, start); }
    case REEF_urchin: {
      // Glossy, faintly banded spines.
      look.albedo = mix(p.c2, c1, p.part) + 0.02 * 0.15 * p.part * (0.5 * sin(40.0 * p.t) + 0.5);
      look.roughness = 0.35;
      look.specular = 1.0;
      return look;
    }
    case REEF_anemone: {
      look.albedo = mix(c1, p.c2, smoothstep(0.6, 1.0, p.t) * p.part);
      look.roughness = 0.6;
      look.specular = 0.6;
      return look;
    }
    case REEF_rubble: { return reefRubble(p, start, turf); }
    case REEF_lettuce: { return reefLettuce(p, start); }
    case REEF_algae: { return reefAlgae(p, start); }
    case REEF_sargassum: { return reefSargassum(p, start); }
    default: { return reefGrass(p, start); }
  }
}
