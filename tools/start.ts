// Opens the game: builds it when something has changed, then starts its host.
import process from 'node:process';
import { BrowserShell } from '../desktop/BrowserShell.ts';
import { startHost } from '../desktop/host.ts';
import { buildWhenStale } from './buildWhenStale.ts';

await buildWhenStale();
try {
  const host = await startHost(new BrowserShell());
  if (host) {
    for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => host.window.close());
    await host.ended;
  } else {
    console.log('SALTMERE runs already: its window comes to the front.');
  }
} catch {
  // The host has shown and logged the error.
  process.exitCode = 1;
}
