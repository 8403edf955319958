/** Every model that swims or lies on display. The numbers are the models' rows in the shaders. */
export const FishModelId = {
  silverside: 0,
  chromis: 1,
  grunt: 2,
  yellowtail: 3,
  tang: 4,
  sergeant: 5,
  wrasse: 6,
  parrot: 7,
  angel: 8,
  barracuda: 9,
  redSnapper: 10,
  grouper: 11,
  tuna: 12,
  mahi: 13,
  mullet: 14,
  needlefish: 15,
  jack: 16,
  tarpon: 17,
  stingray: 18,
  eagleRay: 19,
  turtle: 20,
} as const;

export type FishModel = keyof typeof FishModelId;

/** In the order of their numbers. */
export const fishModels = Object.keys(FishModelId) as FishModel[];
