type DefineValue = number | boolean | string | null | undefined;
export type Defines = Readonly<Record<string, DefineValue>>;

interface Region {
  active: boolean;
  /** Some branch has already been chosen. */
  taken: boolean;
  /** The enclosing region was active. */
  readonly parent: boolean;
}

/** Keeps the lines of a text that its `#if`, `#elif`, `#else` and `#endif` lines select. */
export function preprocess(text: string, defines: Defines = {}): string {
  let kept = '';
  let start = 0;
  let active = true;
  const regions: Region[] = [];
  // Programs are long and directives few: whole stretches between them are copied.
  for (const { 0: line, index } of text.matchAll(/^[^\S\n]*#[^\n]*/gm)) {
    if (!applyDirective(line.trim(), regions, defines)) continue;
    if (active) kept += text.slice(start, index);
    active = regions.at(-1)?.active ?? true;
    start = index + line.length + 1;
  }
  if (regions.length) throw new Error('preprocess: unterminated #if');
  // After a directive on the last line, the line break before it goes too.
  return start > text.length ? kept.slice(0, -1) : kept + text.slice(start);
}

/** Whether a define counts as set: anything but absent, false, 0 and "0". */
export function isDefineOn(value: DefineValue): boolean {
  return value !== undefined && value !== null && value !== false && value !== 0 && value !== '0';
}

/** False for a line that is no directive after all. */
function applyDirective(directive: string, regions: Region[], defines: Defines): boolean {
  if (directive === '#endif') {
    regions.pop();
    return true;
  }
  const [, word, condition] = /^#(ifdef|ifndef|if|elif)\s+(.+)$/.exec(directive) ?? [];
  if (directive === '#else' || word === 'elif') {
    const region = regions.at(-1);
    if (!region) throw new Error(`preprocess: ${directive} without #if`);
    const holds = !region.taken && (!condition || evaluate(condition, defines));
    region.active = region.parent && holds;
    region.taken ||= holds;
    return true;
  }
  if (!word) return false;
  const parent = regions.at(-1)?.active ?? true;
  const holds = word === 'if' ? evaluate(condition, defines) : condition in defines === (word === 'ifdef');
  regions.push({ active: parent && holds, taken: holds, parent });
  return true;
}

function evaluate(text: string, defines: Defines): boolean {
  const condition = text.trim();
  const negated = /^!\s*(\w+)$/.exec(condition);
  if (negated) return !isDefineOn(defines[negated[1]]);
  const comparison = /^(\w+)\s*(==|!=|>=|<=|>|<)\s*([\w."'-]+)$/.exec(condition);
  if (comparison) {
    const [, name, operator, value] = comparison;
    return compare(defines[name], operator, value.replace(/^["']/, '').replace(/["']$/, ''));
  }
  if (condition.includes('||')) return condition.split('||').some(part => evaluate(part, defines));
  if (condition.includes('&&')) return condition.split('&&').every(part => evaluate(part, defines));
  return isDefineOn(defines[condition]);
}

function compare(define: DefineValue, operator: string, text: string): boolean {
  if (define === undefined || define === null) return operator === '!=';
  const [a, b] =
    typeof define === 'string' ? [define, text] : [Number(define), text ? Number(text) : Number.NaN];
  switch (operator) {
    case '==':
      return a === b;
    case '!=':
      return a !== b;
    case '>=':
      return a >= b;
    case '<=':
      return a <= b;
    case '>':
      return a > b;
    default:
      return a < b;
  }
}
