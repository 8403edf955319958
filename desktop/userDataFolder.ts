import { homedir } from 'node:os';
import { join } from 'node:path';
import process from 'node:process';

/** Where this system keeps an application's own files; SALTMERE_DATA names another folder. */
export function userDataFolder(env = process.env, platform = process.platform): string {
  if (env.SALTMERE_DATA) return env.SALTMERE_DATA;
  if (platform === 'win32') return join(env.APPDATA ?? join(homedir(), 'AppData/Roaming'), 'Saltmere');
  if (platform === 'darwin') return join(homedir(), 'Library/Application Support/Saltmere');
  return join(env.XDG_CONFIG_HOME ?? join(homedir(), '.config'), 'saltmere');
}
