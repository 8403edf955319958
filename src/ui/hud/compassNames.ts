/** One name per 45°, clockwise from north. */
export const compassNames = ['N', 'NE', 'E', 'SE', 'S', 'SW', 'W', 'NW'] as const;
