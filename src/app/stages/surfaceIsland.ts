import type { App } from '../App.ts';

/** The ground that one sees: shore field, terrain textures and mesh, rocks and debris. */
export async function surfaceIsland(_app: App) {}
