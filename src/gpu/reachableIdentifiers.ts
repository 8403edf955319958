/** A function of a WGSL text, with all of its own text. */
export interface WgslFunction {
  readonly name: string;
  readonly text: string;
  readonly isEntry: boolean;
}

export function findFunctions(text: string): WgslFunction[] {
  const functions: WgslFunction[] = [];
  const start = /\bfn\s+(\w+)\s*\(/g;
  for (let match = start.exec(text); match; match = start.exec(text)) {
    const open = text.indexOf('{', match.index);
    if (open < 0) break;
    const end = closingBrace(text, open);
    const before = text.slice(Math.max(0, match.index - 80), match.index);
    functions.push({
      name: match[1],
      text: text.slice(match.index, end),
      isEntry: /@(?:vertex|fragment|compute)[^;{}]*$/.test(before),
    });
    start.lastIndex = end;
  }
  return functions;
}

/** The position after the brace that closes the one at `open`. */
function closingBrace(text: string, open: number): number {
  let depth = 0;
  let next = open;
  for (let close = text.indexOf('}', open); close >= 0; close = text.indexOf('}', close + 1)) {
    for (; next >= 0 && next < close; next = text.indexOf('{', next + 1)) depth++;
    if (--depth === 0) return close + 1;
  }
  return text.length;
}

/** All identifiers in the functions that an entry point reaches, comments included. */
export function reachableIdentifiers(functions: readonly WgslFunction[], entry: string): Set<string> {
  const byName = new Map<string, string>();
  for (const { name, text, isEntry } of functions) {
    if (!isEntry || name === entry) byName.set(name, text);
  }
  const found = new Set<string>();
  const walked = new Set<string>();
  const open = [entry];
  for (let name = open.pop(); name !== undefined; name = open.pop()) {
    const text = byName.get(name);
    if (text === undefined || walked.has(name)) continue;
    walked.add(name);
    for (const identifier of identifiersOf(text)) {
      found.add(identifier);
      if (byName.has(identifier)) open.push(identifier);
    }
  }
  return found;
}

/** Most functions belong to modules that a hundred programs share. */
const identifiers = new Map<string, readonly string[]>();

function identifiersOf(text: string): readonly string[] {
  let list = identifiers.get(text);
  if (!list) {
    list = [...new Set(text.match(/\b[A-Za-z_]\w*/g))];
    identifiers.set(text, list);
  }
  return list;
}
