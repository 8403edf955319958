export interface Heights {
  heightAt(x: number, z: number): number;
}

/** Rise of the ground per metre along x and z. */
export interface Gradient {
  x: number;
  z: number;
}

/** Measured over `span` metres to either side. */
export function gradientAt(ground: Heights, x: number, z: number, span: number, out: Gradient): Gradient {
  out.x = (ground.heightAt(x + span, z) - ground.heightAt(x - span, z)) / (2 * span);
  out.z = (ground.heightAt(x, z + span) - ground.heightAt(x, z - span)) / (2 * span);
  return out;
}
