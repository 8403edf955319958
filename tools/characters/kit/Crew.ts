import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';
import type { Errand } from './sculptor.ts';

/** More threads would only wait for memory. */
const MOST_THREADS = 6;

/** Threads that know a figure's plan, and share the work on it. */
export class Crew {
  private readonly _workers: Worker[];

  /** `plan` is the module with the plan. */
  constructor(plan: URL) {
    const sculptor = new URL('./sculptor.ts', import.meta.url);
    // A thread doesn't inherit the loader for TypeScript.
    const start = `import('tsx/esm/api').then(async ({ register }) => {
      register();
      const { serve } = await import(${JSON.stringify(sculptor.href)});
      await serve(${JSON.stringify(plan.href)});
    });`;
    const threads = Math.min(MOST_THREADS, availableParallelism());
    this._workers = Array.from({ length: threads }, () => new Worker(start, { eval: true }));
  }

  /** The answers come in the order of the errands; the first errands start first. */
  async run<Answer>(errands: readonly Errand[]): Promise<Answer[]> {
    const answers: Answer[] = [];
    const waiting = errands.entries();
    const work = async (worker: Worker) => {
      for (const [i, errand] of waiting) answers[i] = await ask<Answer>(worker, errand);
    };
    await Promise.all(this._workers.map(work));
    return answers;
  }

  async dismiss() {
    await Promise.all(this._workers.map(worker => worker.terminate()));
  }
}

function ask<Answer>(worker: Worker, errand: Errand): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const done = (answer: Answer) => {
      worker.off('error', reject);
      resolve(answer);
    };
    worker.once('message', done);
    worker.once('error', reject);
    worker.postMessage(errand);
  });
}
