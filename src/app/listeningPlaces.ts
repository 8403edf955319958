import type { View } from './views.ts';

const { PI } = Math;

/** Where one listens to the game. Its view's height is the ground's, where that is higher. */
export interface ListeningPlace extends View {
  time: number;
  /** m/s. */
  wind?: number;
  /** Amplitude of the surf (m). */
  surf?: number;
  /** What the player does there, at the helm or on foot; without it nobody does anything. */
  player?: 'walk' | 'idle' | 'steer' | 'fish';
}

/** The places where we listen to the game, again and again. */
export const LISTENING_PLACES: Readonly<Record<string, ListeningPlace>> = {
  beachNoon: { p: [10, 0, -52], yaw: -0.5 * PI, pitch: 0, time: 12, player: 'walk' },
  beachNight: { p: [10, 0, -52], yaw: PI, pitch: 0, time: 23 },
  pier: { p: [55, 4, 15], yaw: PI, pitch: 0, time: 15 },
  forest: { p: [-60, 0, -200], yaw: 0, pitch: 0, time: 6.5 },
  summit: { p: [-35, 0, -500], yaw: PI, pitch: 0, time: 14 },
  idle: { p: [30, 2, 150], yaw: 0, pitch: 0, time: 11, player: 'idle' },
  helm: { p: [30, 2, 150], yaw: 0, pitch: 0, time: 11, player: 'steer' },
  reef: { p: [-71.5, -3, 49], yaw: 0.8 * PI, pitch: 0, time: 13 },
  fight: { p: [55, 4, 37], yaw: PI, pitch: -0.1, time: 16, player: 'fish' },
  stall: { p: [52.5, 0, -74], yaw: 0.5 * PI, pitch: 0, time: 10 },
  storm: { p: [12, 0, -50], yaw: PI, pitch: 0, time: 17, wind: 18, surf: 0.6 },
};
