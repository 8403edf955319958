import type { Stand } from '../../testing/Stand.ts';
import { Greenery } from '../Greenery.ts';
import type { PlantRecord, PlantRecords } from '../scatter/PlantRecord.ts';

type Planted = Partial<PlantRecord> & Pick<PlantRecord, 'x' | 'z' | 'H'>;

/** Plants by their lists; what isn't given is the same for all. */
export type Bed = { readonly [List in Exclude<keyof PlantRecords, 'villagePalms'>]?: readonly Planted[] };

/** A stand for a few plants. Their far forms show from afar, as in the game. */
export function standPlants(bed: Bed, options: Omit<Stand, 'place'> = {}): Stand {
  return {
    ...options,
    place({ scene, spot }) {
      const plant = (list: readonly Planted[] = []): PlantRecord[] =>
        list.map((planted, i) => ({
          ...{ y: spot.y, s: 1, yaw: 2.4 * i, la: 2.4 * i, l: 0, seed: (0.37 + 0.618 * i) % 1 },
          ...planted,
          x: planted.x + spot.x,
          z: planted.z + spot.z,
        }));
      const greenery = new Greenery({
        palms: plant(bed.palms),
        trees: plant(bed.trees),
        bananas: plant(bed.bananas),
        shrubs: plant(bed.shrubs),
        youngPalms: plant(bed.youngPalms),
        ferns: plant(bed.ferns),
        monsteras: plant(bed.monsteras),
        elephantEars: plant(bed.elephantEars),
        heliconias: plant(bed.heliconias),
        strelitzias: plant(bed.strelitzias),
        villagePalms: 0,
      });
      scene.add(greenery.group);
      return greenery;
    },
  };
}
