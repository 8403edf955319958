import { letter } from './lettering.ts';

const INK = '#1b1a17';
const RED = '#a52a1c';

const KILOGRAMS = 10;
/** Where the needle rests, turned from the top: the scale carries its pan. */
const PAN_ANGLE = 0.9;

/** The face of the hanging scale, a disc of radius 88 round (88, 88); its rim is hidden by the bezel. */
export function scaleDial(): string {
  const turned = (angle: number, shape: string) =>
    `<g transform="rotate(${((angle * 180) / Math.PI).toFixed(2)})">${shape}</g>`;
  const marks = Array.from({ length: KILOGRAMS * 10 }, (_, i) => {
    const [length, width] = i % 10 === 0 ? [13, 1.9] : i % 5 === 0 ? [9, 1.1] : [5.5, 0.6];
    return turned(
      (i / (KILOGRAMS * 10)) * 2 * Math.PI,
      `<path d="M0-78V${-78 + length}" stroke="${INK}" stroke-width="${width}"/>`,
    );
  });
  const numbers = Array.from({ length: KILOGRAMS }, (_, i) => {
    const angle = (i / KILOGRAMS) * 2 * Math.PI;
    return letter({
      x: 53 * Math.sin(angle),
      y: 6 - 53 * Math.cos(angle),
      size: 17,
      text: `${i}`,
      colour: INK,
      weight: 700,
    });
  });
  return `<g transform="translate(88 88)">
<circle r="80" fill="none" stroke="${INK}" stroke-width="1.4"/>
${marks.join('')}${numbers.join('')}
${turned(PAN_ANGLE, `<path d="M0-67L-3.6-58H3.6Z" fill="${RED}"/>`)}
${letter({ x: 0, y: -22, size: 12, text: 'kg', colour: INK, weight: 700 })}
${letter({ x: 0, y: 26, size: 11.5, text: 'SALTMERE', colour: RED, weight: 700, spacing: 0.6 })}
<g class="han">${letter({ x: 0, y: 38, size: 9.5, text: '盐沼港', colour: RED, weight: 700, spacing: 1 })}</g>
<circle r="4" fill="${INK}"/></g>`;
}
