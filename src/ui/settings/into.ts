import type { UniformHandle } from '../../gpu/UniformBlock.ts';

/** A change handler that hands the slider's value on to the game. */
export function into(handle: UniformHandle<number>): (value: number) => void {
  return value => {
    handle.value = value;
  };
}
