/*
 * Builds the markup of the time dial as one string, with the path, ticks and sky laid out from
 * `sunArc`. The class names are the link to the control, which looks the parts up by them and then
 * changes colours, positions and opacities. Stars and ticks come from two helpers whose output is
 * the same on every call.
 */
import { ParkMiller } from '../../math/ParkMiller.ts';
import { sunArc, sunArcPoint } from '../dayClock.ts';
import { escapeHtml } from '../elements.ts';
import { translate } from '../translation.ts';

const STARS = 26;

/** The dial's drawing, in the units of `sunArc`; back to front. */
export function timeOfDaySvg(id: string): string {
  // The path's ends on the horizon; the day and night halves both run between them.
  const { width, height, horizon, centre, halfWidth, dayHeight, nightDepth } = sunArc;
  const left = centre - halfWidth;
  const right = centre + halfWidth;
  // Later elements cover earlier ones, so the sea hides the lower half of the haze, and the sky
  // reaches one unit below the horizon to leave no gap. The two half ellipses share their width
  // but not their height, and both run clockwise: over the top by day, underneath by night. The
  // moon is a disc with a smaller, shifted disc masked out. The horizon line and hour labels have
  // fixed coordinates and must be moved by hand if `sunArc` changes.
  return `<svg class="qx-tod-svg" viewBox="0 0 ${width} ${height}" role="slider" tabindex="0" aria-label="${escapeHtml(translate('Time of day'))}" aria-valuemin="0" aria-valuemax="24">
<defs>
<linearGradient id="${id}-sky" x1="0" y1="0" x2="0" y2="1"><stop class="qx-tod-zenith" stop-color="#2c74c6"/><stop class="qx-tod-low" offset="1" stop-color="#c2e4f6"/></linearGradient>
<linearGradient id="${id}-sea" x1="0" y1="0" x2="0" y2="1"><stop class="qx-tod-sea" stop-color="#0d2a3a"/><stop offset="1" stop-color="#03101a"/></linearGradient>
<radialGradient id="${id}-glow"><stop stop-color="#fff1d6" stop-opacity=".95"/><stop offset=".28" stop-color="#ffc98a" stop-opacity=".5"/><stop offset="1" stop-color="#ffb86b" stop-opacity="0"/></radialGradient>
<radialGradient id="${id}-haze"><stop stop-color="#ffb070" stop-opacity=".8"/><stop offset="1" stop-color="#ff9a5a" stop-opacity="0"/></radialGradient>
<linearGradient id="${id}-glint" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#ffdcae" stop-opacity=".9"/><stop offset="1" stop-color="#ffdcae" stop-opacity="0"/></linearGradient>
<mask id="${id}-moon" maskUnits="userSpaceOnUse" x="-7" y="-7" width="14" height="14"><circle r="5.4" fill="#fff"/><circle cx="2.7" cy="-1.9" r="4.5" fill="#000"/></mask>
<clipPath id="${id}-clip"><rect width="${width}" height="${height}" rx="10"/></clipPath>
</defs>
<g clip-path="url(#${id}-clip)">
<rect width="${width}" height="${horizon + 1}" fill="url(#${id}-sky)"/>
<g class="qx-tod-stars" fill="#fff">${stars()}</g>
<ellipse class="qx-tod-haze" cx="${centre}" cy="${horizon}" rx="96" ry="30" fill="url(#${id}-haze)"/>
<rect y="${horizon}" width="${width}" height="${height - horizon}" fill="url(#${id}-sea)"/>
<ellipse class="qx-tod-glint" cx="${centre}" cy="108" rx="5" ry="10" fill="url(#${id}-glint)"/>
<line class="qx-tod-horizon" x1="0" y1="100.5" x2="${width}" y2="100.5"/>
<path class="qx-tod-path" d="M${left} ${horizon}A${halfWidth} ${dayHeight} 0 0 1 ${right} ${horizon}"/>
<path class="qx-tod-path is-down" d="M${right} ${horizon}A${halfWidth} ${nightDepth} 0 0 1 ${left} ${horizon}"/>
<g class="qx-tod-ticks">${ticks()}</g>
<g class="qx-tod-labels" text-anchor="middle"><text x="32" y="113">06</text><text x="150" y="19">12</text><text x="268" y="113">18</text><text x="150" y="143">00</text></g>
<g class="qx-tod-moon"><circle r="5.4" fill="#e3ecff" mask="url(#${id}-moon)"/></g>
<g class="qx-tod-sun"><circle r="24" fill="url(#${id}-glow)"/><circle class="qx-tod-disc" r="7"/></g>
</g>
<text class="qx-tod-phase" x="14" y="23"></text>
</svg>`;
}

/** The same sky every time. */
function stars(): string {
  // The fixed seed makes the sequence repeat. Each star takes four numbers in the order x, y,
  // radius, opacity, so adding or reordering a draw rearranges the sky.
  const random = new ParkMiller(11);
  return Array.from({ length: STARS }, () => {
    const x = (6 + random.rnd() * 288).toFixed(1);
    // For draws from 0 to 1 the stars stay between 5 and 89, above the horizon line at 100.5.
    const y = (5 + random.rnd() * 84).toFixed(1);
    const radius = (0.45 + random.rnd() * 0.75).toFixed(2);
    return `<circle cx="${x}" cy="${y}" r="${radius}" opacity="${(0.35 + random.rnd() * 0.65).toFixed(2)}"/>`;
  }).join('');
}

function ticks(): string {
  return [0, 3, 6, 9, 12, 15, 18, 21]
    .map(hour => {
      // The same function places the sun, so it passes exactly over the ticks.
      const { x, y } = sunArcPoint(hour);
      // Every sixth hour gets the larger dot: 6 % 6 is 0 and gives 1.8, while 9 % 6 is 3 and gives
      // 1.1.
      return `<circle cx="${x.toFixed(2)}" cy="${y.toFixed(2)}" r="${hour % 6 ? 1.1 : 1.8}"/>`;
    })
    .join('');
}
