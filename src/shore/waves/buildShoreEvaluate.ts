import { preprocess } from '../../gpu/preprocess.ts';
import template from './shoreEvaluate.wgsl?raw';

/**
 * "normal" gives everything; "plain" leaves out the normal, the clear face and the roller; "world" answers for a
 * fixed place instead of for the water that rests there.
 */
export type ShoreEvaluateMode = 'normal' | 'plain' | 'world';

/** The WGSL of one function that evaluates the shore's waves at a point. */
export function buildShoreEvaluate(fnName: string, mode: ShoreEvaluateMode): string {
  return preprocess(template.replace('SHORE_EVALUATE', fnName), {
    NORMAL: mode === 'normal',
    WORLD: mode === 'world',
  });
}
