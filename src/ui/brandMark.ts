/**
 * Builds the badge's SVG as text. The counter is shared by the whole module and goes into the
 * gradient ids, because ids hold for the whole page: with equal ones, url(#...) in a later badge
 * would point to the gradient of the first.
 */
let badges = 0;

/** The round badge of the harbour: a low sun over two waves. Every badge has gradients of its own. */
export function brandMark(extraClass = ''): string {
  // Only this line counts up; the next reads the same number, so the first badge gets qx-bm-1-a
  // and qx-bm-1-s.
  const aqua = `qx-bm-${++badges}-a`;
  const sun = `qx-bm-${badges}-s`;
  const className = extraClass ? `qx-mark ${extraClass}` : 'qx-mark';
  return `<svg xmlns="http://www.w3.org/2000/svg" class="${className}" viewBox="0 0 32 32" fill="none" stroke-linecap="round" aria-hidden="true" focusable="false">
<defs>
<linearGradient id="${aqua}" x1="4" y1="4" x2="28" y2="28" gradientUnits="userSpaceOnUse"><stop stop-color="#a8fbf1"/><stop offset="1" stop-color="#3fb4d6"/></linearGradient>
<linearGradient id="${sun}" x1="16" y1="8.8" x2="16" y2="17.2" gradientUnits="userSpaceOnUse"><stop stop-color="#ffd8a6"/><stop offset="1" stop-color="#ff9f5a"/></linearGradient>
</defs>
<circle cx="16" cy="16" r="14" stroke="url(#${aqua})" stroke-width="1.4" opacity=".55"/>
<circle cx="16" cy="13" r="4.2" fill="url(#${sun})"/>
<path d="M6 20.6c1.7 0 1.7-1.7 3.4-1.7s1.6 1.7 3.3 1.7 1.6-1.7 3.3-1.7 1.6 1.7 3.3 1.7 1.6-1.7 3.3-1.7 1.7 1.7 3.4 1.7" stroke="url(#${aqua})" stroke-width="2"/>
<path d="M9.4 24.8c1.7 0 1.6-1.5 3.3-1.5s1.6 1.5 3.3 1.5 1.6-1.5 3.3-1.5 1.6 1.5 3.3 1.5" stroke="url(#${aqua})" stroke-width="1.6" opacity=".6"/>
</svg>`;
}
