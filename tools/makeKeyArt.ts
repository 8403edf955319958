// Makes the loading screen's pictures from the game itself: npx tsx tools/makeKeyArt.ts [VIEW] [SHOTS OPTIONS]
import { spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import process from 'node:process';
import { launchBrowser } from './browserPage.ts';
import { root } from './buildInMemory.ts';

const QUALITY = 0.86;
/** The small one is for displays up to 1280 pixels wide. */
const PICTURES = { 'keyart.jpg': [2560, 1440], 'keyart-720.jpg': [1280, 720] } as const;

/**
 * The first argument is taken as the view whatever it is, so options can only follow a view.
 */
const [view = 'aerial', ...options] = process.argv.slice(2);
const shot = [
  '--import',
  'tsx',
  'tools/shots.ts',
  view,
  '--tag',
  'keyart',
  '--size',
  '2560x1440',
  ...options,
];
/**
 * Waits until the other process has ended. The status is null if it could not start or was stopped
 * by a signal.
 */
const { status } = spawnSync(process.execPath, shot, { cwd: root, stdio: 'inherit' });
if (status === null) throw new Error('The picture could not be taken.');
/**
 * Read as base64, since the picture travels into the page as text within a data URL.
 */
const png = readFileSync(`${root}shots/keyart-${view}.png`, 'base64');

const browser = await launchBrowser();
try {
  const page = await browser.newPage();
  mkdirSync(`${root}assets/ui`, { recursive: true });
  for (const [name, [width, height]] of Object.entries(PICTURES)) {
    // The function is sent to the page as source text, so it can use only its argument and what
    // the browser offers, nothing from this module.
    const jpeg = await page.evaluate(encodeJpeg, { png, width, height, quality: QUALITY });
    // A data URL carries its base64 after the first comma; what stands before is cut off.
    writeFileSync(`${root}assets/ui/${name}`, jpeg.slice(jpeg.indexOf(',') + 1), 'base64');
  }
} finally {
  await browser.close();
}

/** Runs in the page, which knows how to encode pictures. */
async function encodeJpeg(picture: { png: string; width: number; height: number; quality: number }) {
  const image = new Image();
  image.src = `data:image/png;base64,${picture.png}`;
  // Without this wait the canvas could be drawn before the picture is there.
  await image.decode();
  const canvas = document.createElement('canvas');
  canvas.width = picture.width;
  canvas.height = picture.height;
  const context = canvas.getContext('2d');
  if (!context) throw new Error('The page has no 2D canvas.');
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, picture.width, picture.height);
  return canvas.toDataURL('image/jpeg', picture.quality);
}
