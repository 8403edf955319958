import { appendFileSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';

/** One line per event of the host; a log that can't be written must not keep anybody from playing. */
export function createLog(folder: string): (message: string) => void {
  const file = join(folder, 'saltmere-log.txt');
  return message => {
    try {
      mkdirSync(folder, { recursive: true });
      appendFileSync(file, `[${new Date().toISOString()}] ${message}\n`);
    } catch {}
  };
}
