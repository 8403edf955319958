// Draws the game's badge as the window's icon: npx tsx tools/makeIcon.ts
import { writeFileSync } from 'node:fs';
import { brandMark } from '../src/ui/brandMark.ts';
import { launchBrowser } from './browserPage.ts';

const SIZES = [16, 32, 48, 256];
const HEADER = 6;
const ENTRY = 16;

/** An ICO file whose pictures are PNGs. */
function packIcon(pictures: readonly { size: number; png: Buffer }[]): Buffer {
  const directory = Buffer.alloc(HEADER + ENTRY * pictures.length);
  directory.writeUInt16LE(1, 2); // type: icon
  directory.writeUInt16LE(pictures.length, 4);
  let offset = directory.length;
  pictures.forEach(({ size, png }, i) => {
    const at = HEADER + ENTRY * i;
    directory.writeUInt8(size % 256, at); // 256 is written as 0
    directory.writeUInt8(size % 256, at + 1);
    directory.writeUInt16LE(1, at + 4); // colour planes
    directory.writeUInt16LE(32, at + 6); // bits a pixel
    directory.writeUInt32LE(png.length, at + 8);
    directory.writeUInt32LE(offset, at + 12);
    offset += png.length;
  });
  return Buffer.concat([directory, ...pictures.map(({ png }) => png)]);
}

const browser = await launchBrowser();
const page = await browser.newPage();
const pictures: { size: number; png: Buffer }[] = [];
for (const size of SIZES) {
  await page.setViewportSize({ width: size, height: size });
  // The thin ring gets a dark sea behind it, so that the badge reads on any taskbar.
  await page.setContent(
    `<style>body{margin:0}svg{display:block;width:${size}px;height:${size}px;border-radius:50%;background:#0a1c28}</style>${brandMark()}`,
  );
  pictures.push({ size, png: await page.screenshot({ omitBackground: true }) });
}
await browser.close();
writeFileSync(new URL('../desktop/icon.ico', import.meta.url), packIcon(pictures));
