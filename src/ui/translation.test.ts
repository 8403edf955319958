/*
 * Checks the translation functions against the real Chinese tables, with a Map in place of the
 * browser's storage. Tests call store first to pick the language, and the hook after each test
 * removes the stubbed global so that none leaks into the next. Since getLanguage reads storage on
 * every call, a language set halfway through a test applies at once.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { getLanguage, setLanguage, translate, translateFormat, translateHtml } from './translation.ts';
import { ZH_GAME_TEXTS, ZH_TEXTS } from './zhTexts.ts';

afterEach(() => vi.unstubAllGlobals());

function store(language?: string): Map<string, string> {
  // Without a language the Map stays empty, which reads as Chinese. The key must match
  // LANGUAGE_KEY, or tests that ask for English would get Chinese.
  const values = new Map(language ? [['saltmere.settings.language', language]] : []);
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => values.set(key, value),
  });
  return values;
}

test('the table keeps every placeholder and tag of its keys', () => {
  // Sorting allows a translation to reorder its placeholders and tags, but none may be lost, added
  // or altered.
  const parts = (text: string) => (text.match(/\{\d\}|<\/?\w+>/g) ?? []).sort();
  for (const [english, chinese] of [...ZH_TEXTS, ...ZH_GAME_TEXTS]) {
    expect(parts(chinese), english).toEqual(parts(english));
  }
});

test.each([
  ['  Ready ', '  就绪 '],
  [' · maxed', ' · 已满级'],
  ['New record! ', '新纪录！'],
  ['Old hand', '老手'],
  ['Ready!', 'Ready!'],
  ['constructor', 'constructor'],
  ['', ''],
  [7, 7],
])('translate %j', (english, chinese) => {
  store();
  expect(translate(english)).toBe(chinese);
});

test('arguments land where the translation puts their placeholders, as they are', () => {
  store();
  expect(translateFormat('Filled up · {0} L', 40)).toBe('加满油 · 40 升');
  // A replacement string would expand "$&"; the callback in translateFormat inserts it untouched.
  expect(translateFormat('Sold for ${0}', '$&5')).toBe('售出，收入 $$&5');
  // Only {0} has an argument. The "{1}" it brings in is not filled again, and the template's own
  // {1} and {2} stay.
  expect(translateFormat('{0} picked up{1}{2}', '{1}')).toBe('捡到{1}{1}{2}');
});

test('an English article fits the word that is put in', () => {
  store('en');
  const news = 'the {0} are running, and a {1} is on the line';
  expect(translateFormat(news, 'Cobia', 'Atlantic sailfish')).toBe(
    'the Cobia are running, and an Atlantic sailfish is on the line',
  );
  expect(['Old hand', 'Master'].map(tier => translateFormat('now a {0}', tier))).toEqual([
    'now an Old hand',
    'now a Master',
  ]);
});

// The bare Hide stays English, as only text between a closing and an opening bracket is
// translated.
test.each([
  ['<span><kbd>H</kbd>Hide</span>', '<span><kbd>H</kbd>隐藏</span>'],
  ['<b>Hide</b>', '<b>隐藏</b>'],
  ['Hide', 'Hide'],
  ['<dd>Look around<small>Click to capture</small></dd>', '<dd>环顾四周<small>点击画面锁定鼠标</small></dd>'],
  ['<p><kbd>E</kbd> <kbd class="x">E</kbd> Move</p>', '<p><kbd>E</kbd> <kbd class="x">E</kbd> 移动</p>'],
])('translateHtml %s', (english, chinese) => {
  store();
  expect(translateHtml(english)).toBe(chinese);
});

test('the language is Chinese until English is chosen', () => {
  // Reading from an undefined localStorage throws, and getLanguage answers that with Chinese.
  vi.stubGlobal('localStorage', undefined);
  expect(getLanguage()).toBe('zh');
  const values = store('fr');
  expect(getLanguage()).toBe('zh');
  setLanguage('en');
  expect([...values.values()]).toEqual(['en']);
  expect(translate('Ready')).toBe('Ready');
  expect(translateHtml('<b>Hide</b>')).toBe('<b>Hide</b>');
  setLanguage('de');
  expect(getLanguage()).toBe('zh');
});
