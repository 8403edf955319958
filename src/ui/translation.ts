import { ZH_GAME_TEXTS, ZH_TEXTS } from './zhTexts.ts';

export type Language = 'zh' | 'en';

export const LANGUAGE_KEY = 'saltmere.settings.language';

/** The stored language; only "en" selects English. */
export function getLanguage(): Language {
  try {
    return localStorage.getItem(LANGUAGE_KEY) === 'en' ? 'en' : 'zh';
  } catch {
    return 'zh'; // a page without storage plays in the default language
  }
}

/** Takes effect with the next page load: texts are translated once, when they are written. */
export function setLanguage(language: string): void {
  try {
    localStorage.setItem(LANGUAGE_KEY, language === 'en' ? 'en' : 'zh');
  } catch {
    // without storage the language stays as it was
  }
}

/** The text in the player's language; what has no entry, or is no text, passes through. */
export function translate<T>(value: T): T | string {
  if (typeof value !== 'string' || getLanguage() === 'en') return value;
  return lookUp(value) ?? translateTrimmed(value);
}

/** Translates the template, then puts the arguments in the places of "{0}", "{1}", … An English "a" fits its word. */
export function translateFormat(template: string, ...args: readonly unknown[]): string {
  return translate(template).replace(
    /(\ba )?\{(\d+)\}/g,
    (placeholder, article: string | undefined, index: string) => {
      if (Number(index) >= args.length) return placeholder;
      const word = String(args[Number(index)]);
      if (!article) return word;
      return `${/^[aeiou]/i.test(word) ? 'an' : 'a'} ${word}`;
    },
  );
}

/** Translates every text run between the tags of a piece of markup; key caps stay as written. */
export function translateHtml<T>(value: T): T | string {
  if (typeof value !== 'string' || getLanguage() === 'en') return value;
  const keyCaps: string[] = [];
  const marked = value.replace(/<kbd[\s\S]*?<\/kbd>/g, cap => `\0${keyCaps.push(cap) - 1}\0`);
  const translated = marked.replace(/(?<=>)[^<>]+(?=<)/g, run =>
    run
      .split(KEY_CAP_MARK)
      .map((piece, i) => (i % 2 ? piece : translateTrimmed(piece)))
      .join(''),
  );
  return translated.replace(KEY_CAP_MARK, mark => keyCaps[Number(mark.slice(1, -1))] ?? mark);
}

const KEY_CAP_MARK = /(\0\d+\0)/g;

function lookUp(text: string): string | undefined {
  return ZH_TEXTS.get(text) ?? ZH_GAME_TEXTS.get(text);
}

/** Translates a text inside its surrounding blanks. */
function translateTrimmed(text: string): string {
  const trimmed = text.trim();
  const translated = trimmed && lookUp(trimmed);
  if (!translated) return text;
  const start = text.indexOf(trimmed);
  return text.slice(0, start) + translated + text.slice(start + trimmed.length);
}
