/*
 * Draws Joe's sign as SVG markup without the outer <svg> element, which the caller supplies along
 * with the view box and the fonts. The English and Chinese lettering is placed symmetrically about
 * the middle at x = 1150, between two copies of one fish. Later elements cover earlier ones, so
 * the order of the markup matters.
 */
import { letter } from './lettering.ts';

const CREAM = '#fbeecf';
const CORAL = '#c8492f';
const OCHRE = '#f0b24a';

/** 2300 × 320. */
export function joeSign(): string {
  // The right fish is the left one mirrored, at 2216 = 2300 - 84, so both mouths point outwards.
  return `
<g transform="translate(84 166)">${snapper()}</g>
<g transform="translate(2216 166) scale(-1 1)">${snapper()}</g>
${letter({ x: 1150, y: 212, size: 236, text: 'JOE’S FISH', colour: CREAM, side: [CORAL, 9], width: 770 })}
<g class="han">
${letter({ x: 648, y: 146, size: 92, text: '乔记', colour: CREAM, side: [CORAL, 5], weight: 700 })}
${letter({ x: 648, y: 246, size: 92, text: '鲜鱼', colour: CREAM, side: [CORAL, 5], weight: 700 })}
${letter({ x: 1652, y: 146, size: 92, text: '盐沼', colour: CREAM, side: [CORAL, 5], weight: 700 })}
${letter({ x: 1652, y: 246, size: 92, text: '码头', colour: CREAM, side: [CORAL, 5], weight: 700 })}
</g>
${letter({ x: 1150, y: 281, size: 56, text: 'FRESH OFF THE BOAT · SALTMERE PIER', colour: OCHRE, width: 760 })}
<path d="M30 24H2270M30 296H2270" stroke="${OCHRE}" stroke-width="6"/>`;
}

/** It looks to the left from its mouth at the origin, 420 long. */
function snapper(): string {
  const scales = Array.from({ length: 6 }, (_, row) =>
    Array.from({ length: 11 }, (_, i) => {
      // Odd rows shift by 10, about half the spacing of 21, so that the scales interlock.
      const x = 122 + 21 * i + (row % 2) * 10;
      const y = -50 + 18 * row;
      // The body narrows behind x = 200: half is 64 there but about 26 at x = 332, where only the
      // row at y = -14 keeps its scale.
      const half = 64 - (Math.max(0, x - 200) / 160) * 46;
      return Math.abs(y + 5) < half - 8 ? `M${x} ${y - 9}q10 9 0 18` : '';
    }).join(''),
  ).join('');
  // Fins and tail come first so that the cream body hides their roots. The scales join the gill
  // line's path, each starting with its own absolute move.
  return `
<path fill="${CORAL}" d="M92-58C112-92 126-84 140-104C150-92 160-98 172-110C182-96 194-100 206-108C216-94 228-94 240-98C248-84 262-80 290-72C304-66 300-50 290-44L100-52Z"/>
<path fill="${CORAL}" d="M348-12C376-24 398-58 436-76C418-34 418 34 438 78C400 62 376 28 348 16Z"/>
<path fill="${CORAL}" d="M150 54C160 84 182 98 206 102C200 84 200 70 196 56ZM236 52C248 76 272 84 298 82C288 66 288 52 284 40Z"/>
<path fill="${CREAM}" d="M0 10C36-44 110-74 196-70C272-66 322-28 356-12L356 16C322 32 270 62 194 64C112 66 40 50 0 10Z"/>
<path fill="none" stroke="${CORAL}" stroke-width="5" stroke-linecap="round" d="M2 12C18 14 30 16 42 22M100-54C120-24 120 24 98 52${scales}"/>
<path fill="${OCHRE}" d="M118 8C146 4 172 18 186 42C158 44 132 34 118 8Z"/>
<circle cx="62" cy="-18" r="14" fill="${OCHRE}"/><circle cx="60" cy="-18" r="7.5" fill="#16211f"/>`;
}
