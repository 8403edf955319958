import type { UiShell } from '../ui/UiShell.ts';
import type { App } from './App.ts';
import type { Bench } from './Bench.ts';
import type { SoundRecorder } from './SoundRecorder.ts';
import type { AppTest } from './selfTest/AppTest.ts';

declare global {
  /** Ways into the running game for tools and for the page's console. */
  interface Window {
    __ui?: UiShell;
    __app?: App;
    __bench?: Bench;
    __recorder?: SoundRecorder;
    /** The job that the bench is working on. */
    __job?: Promise<unknown>;
    __appTest?: AppTest;
    __views?: readonly string[];
    __pose?: () => string;
    __view?: (name: string) => string;
  }
}
