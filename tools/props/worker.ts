// Makes one prop for `makeProps.ts`, in a process of its own.
import { writeFileSync } from 'node:fs';
import { makeProp, type QUALITIES } from './makeProp.ts';
import { LAYERS, PROPS } from './props.ts';

export interface Order {
  name: string;
  folder: string;
  /** Without it only the mesh is built. */
  quality?: keyof typeof QUALITIES;
}

process.once('message', ({ name, folder, quality }: Order) => {
  const firstLayer = LAYERS.indexOf(`${name}_0`);
  const { mesh, maps } = makeProp(PROPS[name], firstLayer, quality);
  maps.forEach((images, set) => {
    for (const [kind, image] of Object.entries(images)) {
      writeFileSync(`${folder}p_${LAYERS[firstLayer + set]}_${kind}.jpg`, image);
    }
  });
  process.send?.(mesh, () => process.disconnect());
});
