import { commands } from 'vitest/browser';

declare module 'vitest/browser' {
  interface BrowserCommands {
    writePicture: (name: string, base64: string) => Promise<void>;
  }
}

/** Writes RGBA8 pixels to `shots/NAME.png`, for a person to look at what a GPU test drew. */
export async function savePicture(name: string, pixels: Uint8Array, width: number, height: number) {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('savePicture: no 2D canvas');
  context.putImageData(new ImageData(new Uint8ClampedArray(pixels), width, height), 0, 0);
  const png = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  let text = '';
  for (const byte of png) text += String.fromCharCode(byte);
  await commands.writePicture(name, btoa(text));
}
