import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const path = fileURLToPath(new URL('../../src/audio/soundClips.ts', import.meta.url));

/** Writes the table that the game reads, as our formatter would. */
export function writeClips(clips: Record<string, object>): void {
  const rows = Object.entries(clips).map(([name, clip]) => `  ${name}: ${literal(clip, 1)},\n`);
  writeFileSync(
    path,
    `// Written by tools/makeSounds.ts, which measures what it makes.\nexport const soundClips = {\n${rows.join('')}} as const;\n`,
  );
}

/** Pairs and plain lists stay on one line; lists of lists and objects that hold them are opened. */
function literal(value: unknown, depth: number): string {
  if (typeof value === 'string') return `'${value}'`;
  if (typeof value !== 'object' || value === null) return String(value);
  const list = Array.isArray(value);
  const parts = Object.entries(value).map(
    ([key, part]) => `${list ? '' : `${key}: `}${literal(part, depth + 1)}`,
  );
  const open = list ? value.length > 1 && value.some(Array.isArray) : 'slices' in value;
  if (open) {
    const indent = '  '.repeat(depth);
    const lines = parts.map(part => `${indent}  ${part},\n`).join('');
    return list ? `[\n${lines}${indent}]` : `{\n${lines}${indent}}`;
  }
  return list ? `[${parts.join(', ')}]` : `{ ${parts.join(', ')} }`;
}
