import { spawn } from 'node:child_process';
import process from 'node:process';

/** Title and text travel as arguments or settings, never as part of a script. */
const BOXES: Partial<Record<NodeJS.Platform, readonly (readonly string[])[]>> = {
  darwin: [
    [
      'osascript',
      '-e',
      'on run texts',
      '-e',
      'display alert (item 1 of texts) message (item 2 of texts) as critical',
      '-e',
      'end run',
      '$TITLE',
      '$TEXT',
    ],
  ],
  win32: [
    [
      'powershell',
      '-NoProfile',
      '-Command',
      'Add-Type -AssemblyName PresentationFramework;' +
        '[System.Windows.MessageBox]::Show($env:BOX_TEXT, $env:BOX_TITLE, 0, 16)',
    ],
  ],
  linux: [
    ['zenity', '--error', '--no-markup', '--title', '$TITLE', '--text', '$TEXT'],
    ['kdialog', '--title', '$TITLE', '--error', '$TEXT'],
    ['xmessage', '-center', '$TITLE\n\n$TEXT'],
  ],
};

/** Shows an error in whichever box the desktop has, and always on standard error. */
export async function showErrorBox(title: string, text: string): Promise<void> {
  console.error(`${title}\n${text}`);
  for (const [program, ...args] of BOXES[process.platform] ?? []) {
    const filled = args.map(arg => arg.replace('$TITLE', () => title).replace('$TEXT', () => text));
    if (program && (await runs(program, filled, { BOX_TITLE: title, BOX_TEXT: text }))) return;
  }
}

/** True when the program could be started; a box that a person has closed counts, whatever its answer. */
function runs(program: string, args: string[], texts: Record<string, string>): Promise<boolean> {
  return new Promise(resolve => {
    const box = spawn(program, args, { stdio: 'ignore', env: { ...process.env, ...texts } });
    box.once('error', () => resolve(false));
    box.once('exit', () => resolve(true));
  });
}
