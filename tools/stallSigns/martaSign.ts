/*
 * Draws Marta's sign as SVG markup, to be wrapped by the caller in an <svg> with a matching view
 * box. A rope runs round the edge, an anchor and a lifebuoy stand at equal distances from the two
 * ends, and the lettering fills the space between. Both the border and the anchor's cable are
 * lists of points that `rope` turns into strands.
 */
import { letter, rope } from './lettering.ts';

const CREAM = '#fbf0d6';
const BLUE = '#3f7f96';
const GOLD = '#f2bc55';
const RED = '#b8432f';

/** 2300 × 560. */
export function martaSign(): string {
  return `
${rope(frame(2300, 560, 40, 90), 26, GOLD)}
<g transform="translate(262 268)">${anchor()}</g>
<g transform="translate(2038 276)">${lifebuoy()}</g>
${letter({ x: 1150, y: 268, size: 270, text: 'MARTA’S', colour: CREAM, side: [BLUE, 12], width: 820 })}
${letter({ x: 1150, y: 402, size: 150, text: 'CHANDLERY', colour: GOLD, side: [RED, 7], width: 830, spacing: 10 })}
<path d="M470 352H690M1610 352H1830" stroke="${RED}" stroke-width="9" stroke-linecap="round"/>
<g class="han">
${letter({ x: 580, y: 228, size: 100, text: '玛尔塔', colour: CREAM, weight: 700, width: 250 })}
${letter({ x: 580, y: 328, size: 76, text: '船具店', colour: GOLD, weight: 700, width: 230 })}
${letter({ x: 1720, y: 228, size: 100, text: '盐沼港', colour: CREAM, weight: 700, width: 250 })}
</g>
${letter({ x: 1720, y: 326, size: 78, text: 'SALTMERE', colour: GOLD, width: 240 })}
${letter({ x: 1150, y: 480, size: 70, text: 'ROPE · LINE · REELS · DIESEL', colour: CREAM, width: 900 })}`;
}

/** Points along a rectangle with round corners. */
function frame(width: number, height: number, margin: number, radius: number): [number, number][] {
  // Suits the border's rope of 26, whose strands should lie about 13 apart; change the two
  // together.
  const step = 11;
  const points: [number, number][] = [];
  // Centre of each corner's arc and the angle at which it starts. As y grows downwards, rising
  // angles run clockwise from the top right.
  const corners = [
    [width - margin - radius, margin + radius, -90],
    [width - margin - radius, height - margin - radius, 0],
    [margin + radius, height - margin - radius, 90],
    [margin + radius, margin + radius, 180],
  ];
  corners.forEach(([x, y, from], i) => {
    // A radius of 90 gives an arc of about 141, so 13 steps of nearly 10.9.
    const steps = Math.round((radius * Math.PI) / 2 / step);
    for (let j = 0; j <= steps; j++) {
      const angle = ((from + (90 * j) / steps) * Math.PI) / 180;
      points.push([x + radius * Math.cos(angle), y + radius * Math.sin(angle)]);
    }
    // The straight side runs to where the next arc starts; the modulo leads the fourth side back
    // to the first corner.
    const [nextX, nextY, nextFrom] = corners[(i + 1) % corners.length];
    const start = (nextFrom * Math.PI) / 180;
    const [fromX, fromY] = points[points.length - 1];
    const [toX, toY] = [nextX + radius * Math.cos(start), nextY + radius * Math.sin(start)];
    const count = Math.round(Math.hypot(toX - fromX, toY - fromY) / step);
    // Both ends already belong to the arcs. A repeated point would have no direction, and its
    // strand would lie at angle 0.
    for (let j = 1; j < count; j++) {
      points.push([fromX + ((toX - fromX) * j) / count, fromY + ((toY - fromY) * j) / count]);
    }
  });
  // `rope` draws no strand at its first point, so that point is repeated to close the ring.
  return [...points, points[0]];
}

function anchor(): string {
  // About one and a half swings, widening from 38 to 68, while the cable drops 290. It is drawn
  // last, so it lies over the iron.
  const cable = Array.from({ length: 46 }, (_, i): [number, number] => {
    const t = i / 45;
    return [Math.sin(t * 9.4) * (38 + 30 * t), -136 + 290 * t];
  });
  return `
<g fill="none" stroke="${CREAM}" stroke-width="24" stroke-linecap="round">
<circle cy="-158" r="22" stroke-width="14"/>
<path d="M0-130V150M-72-92H72"/>
<path d="M-118 50C-108 118-62 148 0 154C62 148 108 118 118 50"/>
</g>
<path fill="${CREAM}" d="M-152 82L-122 14L-78 70ZM152 82L122 14L78 70Z"/>
${rope(cable, 18, GOLD)}`;
}

/**
 * The ring covers radii 84 to 146. The red bands reach from 82 to 148, so no cream shows at their
 * ends, and the gold line covers their outer edge.
 */
function lifebuoy(): string {
  const bands = [45, 135, 225, 315]
    .map(
      turn =>
        `<path transform="rotate(${turn})" d="M-26-146A148 148 0 0 1 26-146L15-82A84 84 0 0 0-15-82Z" fill="${RED}"/>`,
    )
    .join('');
  return `<circle r="115" fill="none" stroke="${CREAM}" stroke-width="62"/>${bands}<circle r="150" fill="none" stroke="${GOLD}" stroke-width="6"/>`;
}
