export interface DecodedImage {
  /** RGBA8, rows from the top, not premultiplied. */
  data: Uint8Array | Uint8ClampedArray;
  width: number;
  height: number;
}

declare global {
  /** A page's host may supply the bytes of the game's files, and decoded images, in place of the browser. */
  var __assetFile: ((url: string) => ArrayBuffer | Promise<ArrayBuffer>) | undefined;
  var __assetImage:
    | ((bytes: Uint8Array<ArrayBuffer>, mimeType: string) => DecodedImage | Promise<DecodedImage>)
    | undefined;
}
