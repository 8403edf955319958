/*
 * Paints all the stall's signs onto one transparent sheet and returns its texels. Each artwork
 * becomes a nested SVG, placed by SIGN_RECTS and roughened by the filter that its finish names. A
 * browser lays out this page and takes a screenshot, and the same page then decodes the PNG into
 * raw RGBA. Last, the colour of the ink is spread into the bare texels around it, with alpha left
 * alone.
 */
import { readFileSync } from 'node:fs';
import { SIGN_RECTS } from '../../src/game/stall/stallTables.ts';
import { launchBrowser } from '../browserPage.ts';
import { joeSign } from './joeSign.ts';
import { martaSign } from './martaSign.ts';
import { priceList } from './priceList.ts';
import { scaleDial } from './scaleDial.ts';
import { spreadInk } from './spreadInk.ts';

/**
 * In pixels. SIGN_RECTS holds shares of these, so a left edge of 0.25 would lie at 512.
 */
const WIDTH = 2048;
const HEIGHT = 1024;

/** Each artwork with its size in millimetres, its letters, and how its paint took to the ground. */
const artworks = {
  joe: { draw: joeSign, size: [2300, 320], font: 'Caveat Brush', finish: 'brushed' },
  marta: { draw: martaSign, size: [2300, 560], font: 'Caveat Brush', finish: 'brushed' },
  prices: { draw: priceList, size: [550, 780], font: 'Kalam', finish: 'chalked' },
  dial: { draw: scaleDial, size: [176, 176], font: 'Inter', finish: 'printed' },
} as const;

/** Ragged edges and thin places: `grain` are the noise's waves a millimetre, across and down. */
function finish(name: string, edge: number, grain: string, thin: string): string {
  // The noise's alpha goes through the last row of the matrix, `thin`, to become the cover. With
  // '0 0 0 3 -0.5' paint is missing below an alpha of 1/6 and full from 0.5. `edge` is in
  // millimetres, and the shift is at most half of it each way.
  return `<filter id="${name}" x="0" y="0" width="100%" height="100%" color-interpolation-filters="sRGB">
<feTurbulence type="fractalNoise" baseFrequency="0.05" numOctaves="2" seed="4" result="shake"/>
<feDisplacementMap in="SourceGraphic" in2="shake" scale="${edge}" xChannelSelector="R" yChannelSelector="G" result="drawn"/>
<feTurbulence type="fractalNoise" baseFrequency="${grain}" numOctaves="3" seed="9"/>
<feColorMatrix values="0 0 0 0 0  0 0 0 0 0  0 0 0 0 0  ${thin}" result="cover"/>
<feComposite in="drawn" in2="cover" operator="in"/></filter>`;
}

function page(): string {
  // Embedded as data, so the page needs no files. The Noto families have no face here and must be
  // installed on the machine.
  const face = (family: string, file: string, weight: number) =>
    `@font-face{font-family:'${family}';font-weight:${weight};src:url(data:font/woff2;base64,${readFileSync(
      new URL(`../../node_modules/${file}.woff2`, import.meta.url),
      'base64',
    )})}`;
  // Inside this callback `finish` is the artwork's key, not the function above; it must equal the
  // id of a filter defined below.
  const signs = Object.entries(artworks).map(([name, { draw, size, font, finish }]) => {
    const [left, top, right, bottom] = SIGN_RECTS[name as keyof typeof artworks];
    const place = `x="${left * WIDTH}" y="${top * HEIGHT}" width="${(right - left) * WIDTH}" height="${(bottom - top) * HEIGHT}"`;
    // The unpainted rectangle stretches the group's bounding box to the whole artwork, since the
    // filter's region is measured from that box. Without an aspect ratio to keep, the artwork
    // fills its place even if that distorts it on the sheet.
    return `<svg ${place} viewBox="0 0 ${size.join(' ')}" preserveAspectRatio="none" font-family="${font}"><g filter="url(#${finish})"><rect width="${size[0]}" height="${size[1]}" fill="none"/>${draw()}</g></svg>`;
  });
  return `<style>
${face('Caveat Brush', '@fontsource/caveat-brush/files/caveat-brush-latin-400-normal', 400)}
${face('Inter', '@fontsource-variable/inter/files/inter-latin-wght-normal', 700)}
${face('Kalam', '@fontsource/kalam/files/kalam-latin-400-normal', 400)}
${face('Kalam', '@fontsource/kalam/files/kalam-latin-700-normal', 700)}
body{margin:0}svg{display:block}.han{font-family:'Noto Serif CJK SC'}.chalk{font-family:'Noto Sans CJK SC'}.brush{font-family:'Caveat Brush'}
</style><svg width="${WIDTH}" height="${HEIGHT}">
${finish('brushed', 5, '0.012 0.09', '0 0 0 1.9 0.05')}
${finish('chalked', 4, '0.3 0.3', '0 0 0 3 -0.5')}
${finish('printed', 0.5, '0.15 0.15', '0 0 0 2 0.2')}
${signs.join('')}</svg>`;
}

export interface SignSheet {
  width: number;
  height: number;
  /** RGBA. */
  texels: Uint8Array;
}

/** The sheet of all signs; alpha is the cover of the ink. */
export async function paintSigns(): Promise<SignSheet> {
  const browser = await launchBrowser();
  try {
    // The viewport matches the SVG, so one pixel of the screenshot is one texel.
    const sheet = await browser.newPage({ viewport: { width: WIDTH, height: HEIGHT } });
    await sheet.setContent(page());
    // Otherwise the screenshot could catch fallback letters.
    await sheet.evaluate(() => document.fonts.ready);
    // Keeps the unpainted ground transparent, which is what makes alpha the ink's cover.
    const png = await sheet.screenshot({ omitBackground: true });
    const texels = Buffer.from(await sheet.evaluate(readTexels, png.toString('base64')), 'base64');
    return { width: WIDTH, height: HEIGHT, texels: spreadInk(texels, WIDTH) };
  } finally {
    // Also reached when painting fails, so no browser is left running.
    await browser.close();
  }
}

/** Runs in the page, which knows how to decode pictures. */
async function readTexels(png: string): Promise<string> {
  // The function is sent to the page as source text, so it can't use this module's constants or
  // imports; picture and bytes cross as base64 strings.
  const image = new Image();
  image.src = `data:image/png;base64,${png}`;
  await image.decode();
  const context = new OffscreenCanvas(image.width, image.height).getContext('2d');
  if (!context) throw new Error('The page has no 2D canvas.');
  context.drawImage(image, 0, 0);
  const { data } = context.getImageData(0, 0, image.width, image.height);
  let bytes = '';
  // Each byte becomes an argument, and engines limit how many a call may take; the sheet has over
  // 8 million.
  for (let i = 0; i < data.length; i += 4096) bytes += String.fromCharCode(...data.subarray(i, i + 4096));
  return btoa(bytes);
}
