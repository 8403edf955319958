import { Vector2, Vector3 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { sheerHeight } from '../deckShapes.ts';
import type { HullLines } from '../HullLines.ts';
import { PATTERN } from '../partPatterns.ts';
import { extrudeOutline } from '../partSurfaces.ts';
import { dashFace, wheelhouseDims } from '../wheelhouse.ts';

const { dash } = wheelhouseDims;

/** Each side of the console is cut, so that it follows the hull. */
const CUTS = 6;

/** The console across the front of the wheelhouse, which carries all instruments. */
export const buildConsole: BoatBuilder = (parts, lines) => {
  const corners = [
    [dash.zFace, lines.deckY],
    [dash.zFace, dash.yKnee],
    [dash.zTop, dash.yTop],
    [dash.zBack, dash.yTop],
    [dash.zBack, lines.deckY],
  ].map(([z, y]) => new Vector2(z, y));
  const outline = corners.flatMap((corner, i) => {
    const next = corners[(i + 1) % corners.length];
    return Array.from({ length: CUTS }, (_, k) => corner.clone().lerp(next, k / CUTS));
  });
  const body = extrudeOutline(
    outline,
    [],
    (z, y, side) => new Vector3((side ? -1 : 1) * halfWidth(lines, z, y), y, z),
  );
  parts.add('gelcoat', body, { ...FINISH.gelcoat, rough: 0.5, pattern: PATTERN.gelcoat.panels });

  parts.add('gelcoat', boxPart(2.19, 0.01, 0.25).translate(0, 1.405, 1.285), {
    color: 0x2a2c2f,
    rough: 0.85,
  });
  const { x, y, z } = dashFace.at(0, 0.5).addScaledVector(dashFace.normal, 0.004);
  parts.add('fittings', boxPart(2.16, dashFace.length - 0.02, 0.012), {
    color: 0x1d1f22,
    rough: 0.7,
    pattern: PATTERN.fittings.wrinkled,
    matrix: composeMatrix(x, y, z, dashFace.angle),
  });
  parts.add('wood', boxPart(2.18, 0.03, 0.022).translate(0, 1.42, 1.171), { rough: 0.3 });
  buildLocker(parts, lines);
};

/** The console ends at the hull where that is narrower. */
function halfWidth(lines: HullLines, z: number, y: number): number {
  const hull = lines.halfBreadth(lines.tAtSheerZ(z), Math.min(y, sheerHeight(lines, z)));
  return Math.min(dash.halfW, hull - lines.shell - 0.004);
}

/** A dark door in a wooden frame, below the instruments on the port side. */
const buildLocker: BoatBuilder = parts => {
  parts.add('fittings', boxPart(0.5, 0.62, 0.01).translate(0.55, 0.72, 0.976), {
    color: 0x121315,
    rough: 0.9,
  });
  for (const y of [1.045, 0.395]) {
    parts.add('wood', boxPart(0.56, 0.03, 0.022).translate(0.55, y, 0.969), { rough: 0.3 });
  }
  for (const x of [0.285, 0.815]) {
    // Turned, so that the grain runs up.
    const stile = boxPart(0.68, 0.03, 0.022).rotateZ(Math.PI / 2);
    parts.add('wood', stile.translate(x, 0.72, 0.969), { rough: 0.3 });
  }
};
