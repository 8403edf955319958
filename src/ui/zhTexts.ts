import { fishingTexts } from './zh/fishing.ts';
import { guideTexts } from './zh/guide.ts';
import { settingsTexts } from './zh/settings.ts';
import { shellTexts } from './zh/shell.ts';
import { tradeTexts } from './zh/trade.ts';

/**
 * From every English text, exactly as it is written where it is made, to the Chinese one. A value keeps
 * its key's placeholders and tags, in whatever order the sentence needs.
 */
export const ZH_TEXTS: ReadonlyMap<string, string> = new Map(
  Object.entries({ ...settingsTexts, ...shellTexts, ...fishingTexts, ...tradeTexts, ...guideTexts }),
);

/** Texts that the game adds to the shared table. */
export const ZH_GAME_TEXTS: ReadonlyMap<string, string> = new Map([
  ['Newcomer', '新来的'],
  ['Trusted', '信得过的人'],
  ['Old hand', '老手'],
  ['Joe has packed up for the day. Back at dawn.', '乔今天收摊了，黎明再来。'],
  ['The fish stand is shuttered for the night.', '鱼摊夜里关门了。'],
  [
    'Marta has flipped the sign to closed. Open again at first light.',
    '玛尔塔把牌子翻到了“打烊”，天亮再开门。',
  ],
  ['The chandlery is locked up tight.', '船具店锁得严严实实。'],
  ['Reputation up · now {0}', '声望提升 · 现在是{0}'],
  ['Hold', '鱼舱'],
  ['{0} / {1} species', '{0} / {1} 种'],
  [
    '<b>Marta</b> sells upgrades and diesel. <kbd>E</kbd> to see her stock.',
    '<b>玛尔塔</b>出售升级和柴油。<kbd>E</kbd> 查看她的货品。',
  ],
  [
    'The campfire cooked your catch: cooked fish <b>restore more</b> energy and <b>sell for more</b> at the stand.',
    '篝火把你的渔获做熟了：熟鱼<b>恢复更多</b>体力，在鱼摊也<b>卖得更贵</b>。',
  ],
]);
