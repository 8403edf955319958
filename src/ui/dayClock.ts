import { smoothstep, wrapHour } from '../math/numbers.ts';
import { mixHex } from './colors.ts';

/** What the time-of-day dial knows of the day: its sky, its phases and the sun's way over the dial. */

export interface SkyColors {
  readonly zenith: string;
  readonly horizon: string;
}

const SKY_STOPS = [
  [0, '#040915', '#0b1730'],
  [4.4, '#060d22', '#18244a'],
  [5.3, '#18264f', '#b0616a'],
  [6.1, '#35609e', '#f2a86e'],
  [7.6, '#3d7cc2', '#a8d2ec'],
  [12, '#2c74c6', '#c2e4f6'],
  [16.3, '#3778be', '#b6daee'],
  [17.4, '#3a5d9c', '#f1a25f'],
  [18.1, '#262f5d', '#dc6a4e'],
  [18.9, '#101a3c', '#473358'],
  [19.8, '#050b1a', '#0f1b36'],
  [24, '#040915', '#0b1730'],
] as const;

const DAY_PHASES = [
  [4.8, 'Night'],
  [5.6, 'Dawn'],
  [6.4, 'Sunrise'],
  [7.2, 'Golden hour'],
  [10.5, 'Morning'],
  [13.5, 'Midday'],
  [16.8, 'Afternoon'],
  [17.6, 'Golden hour'],
  [18.4, 'Sunset'],
  [19.3, 'Dusk'],
  [24, 'Night'],
] as const;

export function skyGradient(hour: number): SkyColors {
  const h = wrapHour(hour);
  let lower: (typeof SKY_STOPS)[number] = SKY_STOPS[0];
  for (const upper of SKY_STOPS) {
    if (upper !== lower && h <= upper[0]) {
      const u = smoothstep(lower[0], upper[0], h);
      return { zenith: mixHex(lower[1], upper[1], u), horizon: mixHex(lower[2], upper[2], u) };
    }
    lower = upper;
  }
  return { zenith: SKY_STOPS[0][1], horizon: SKY_STOPS[0][2] };
}

/** The day from midnight to midnight as the background of the dial's bar. */
export const timeOfDayBarGradient = `linear-gradient(90deg, ${Array.from({ length: 25 }, (_, hour) => {
  const { zenith, horizon } = skyGradient(hour);
  return `${mixHex(zenith, horizon, 0.55)} ${((hour / 24) * 100).toFixed(2)}%`;
}).join(', ')})`;

export function dayPhaseName(hour: number): string {
  return DAY_PHASES.find(([end]) => hour < end)?.[1] ?? 'Night';
}

export function formatClock(hour: number): string {
  const minutes = Math.round(wrapHour(hour) * 60) % 1440;
  const pad = (n: number) => String(n).padStart(2, '0');
  return `${pad(Math.floor(minutes / 60))}:${pad(minutes % 60)}`;
}

/** The dial in its own units: a high arc over the horizon by day, a flat one under it by night. */
export const sunArc = {
  width: 300,
  height: 148,
  horizon: 100,
  centre: 150,
  halfWidth: 118,
  dayHeight: 74,
  nightDepth: 32,
} as const;

export interface SunArcPoint {
  readonly x: number;
  readonly y: number;
  /** 1 at noon, 0 at the horizon, −1 at midnight */
  readonly elevation: number;
}

export function sunArcPoint(hour: number): SunArcPoint {
  const angle = Math.PI - ((hour - 6) / 12) * Math.PI;
  const elevation = Math.sin(angle);
  return {
    x: sunArc.centre + sunArc.halfWidth * Math.cos(angle),
    y: sunArc.horizon - elevation * (elevation >= 0 ? sunArc.dayHeight : sunArc.nightDepth),
    elevation,
  };
}

/** The hour in whose direction from the arc's centre a point of the dial lies. */
export function sunArcHour(x: number, y: number): number {
  const height = sunArc.horizon - y;
  const scaled = height / (height >= 0 ? sunArc.dayHeight : sunArc.nightDepth);
  const angle = Math.atan2(scaled, (x - sunArc.centre) / sunArc.halfWidth);
  return wrapHour(6 + ((Math.PI - angle) / Math.PI) * 12);
}
