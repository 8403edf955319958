/** Where the places of the game stand; a yaw of 0 faces +z. Heights come from the ground. */
export const fishStandSite = { x: 49.9, z: -74.6, yaw: 1.45 } as const;
export const chandlerySite = { x: 85.5, z: -60.5, yaw: -1.9 } as const;
export const campfireSite = { x: 51.4, z: -69.6 } as const;
export const questBoardSite = { x: 47.2, z: -73.8 } as const;
