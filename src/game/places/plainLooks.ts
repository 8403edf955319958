/*
 * Small recipes for the surface of a part, so that stall and table share their wood, rust and
 * slate; colour and roughness mostly come from the caller.
 */
import { gamePropPatterns as pattern } from '../props/gamePropPatterns.ts';

/** Weathered boards, by the way their grain runs. */
export const upright = (color: number) => ({ color, rough: 0.9, pattern: pattern.wood });
export const across = (color: number) => ({ color, rough: 0.9, pattern: pattern.woodX });
export const plain = (color: number, rough: number) => ({ color, rough });
export const rusty = (color: number, rough: number, metal = 0) => ({
  color,
  rough,
  metal,
  pattern: pattern.rusty,
});
export const slate = plain(0x2a302c, 0.9);
