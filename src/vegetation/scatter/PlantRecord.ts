/** One plant of the island. */
export interface PlantRecord {
  /** Where its base stands, a little below the ground. */
  x: number;
  y: number;
  z: number;
  s: number;
  /** Trees and shrubs only: how much taller than wide they are. */
  sy?: number;
  yaw: number;
  /** Azimuth of the lean. */
  la: number;
  /** Lean in fractions of the stem's height; trees hold `sy` here and shrubs −`sy`. */
  l: number;
  /** Height of the stem. */
  H: number;
  /** 0 to 1: what makes it differ from its neighbours. */
  seed: number;
}

export interface PlantRecords {
  palms: PlantRecord[];
  trees: PlantRecord[];
  bananas: PlantRecord[];
  shrubs: PlantRecord[];
  youngPalms: PlantRecord[];
  ferns: PlantRecord[];
  monsteras: PlantRecord[];
  elephantEars: PlantRecord[];
  heliconias: PlantRecord[];
  strelitzias: PlantRecord[];
  /** How many of the palms stand among the houses. */
  villagePalms: number;
}
