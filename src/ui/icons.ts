import { type IconName, iconAliases, iconPaths } from './iconPaths.ts';

const named = new Map<string, string>(Object.entries(iconPaths));
for (const [icon, aliases] of Object.entries(iconAliases)) {
  for (const alias of aliases) named.set(alias, iconPaths[icon as IconName]);
}

/** An icon's markup by name or alias; a text that is an SVG already is used as it stands. */
export function iconSvg(name: string, extraClass = ''): string {
  if (/^\s*<svg/i.test(name)) return name;
  const drawing = named.get(name) ?? iconPaths.dot;
  return `<svg class="qx-ico${extraClass && ` ${extraClass}`}" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true" focusable="false">${drawing}</svg>`;
}

const MODE_ICONS: readonly (readonly [RegExp, IconName])[] = [
  [/boat/, 'boat'],
  [/div/, 'dive'],
  [/swim/, 'swim'],
  [/free|fly/, 'move'],
  [/photo/, 'viewfinder'],
  [/walk|run/, 'walk'],
];

/** The icon beside the HUD's mode line, chosen from its English text. */
export function modeIcon(mode: string): IconName {
  const text = mode.toLowerCase();
  return MODE_ICONS.find(([words]) => words.test(text))?.[1] ?? 'dot';
}
