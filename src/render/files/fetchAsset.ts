import './assetHooks.ts';

/** The bytes of one of the game's files, from the page's host if it supplies them. `owner` is named in errors. */
export async function fetchAsset(owner: string, url: string): Promise<ArrayBuffer> {
  if (globalThis.__assetFile) return globalThis.__assetFile(url);
  const response = await fetch(url);
  if (!response.ok) throw new Error(`${owner}: ${url} ${response.status}`);
  return response.arrayBuffer();
}
