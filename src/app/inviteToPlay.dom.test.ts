/*
 * Checks that inviteToPlay withholds the keys until the start button is clicked, and that they
 * then work although the pointer lock is refused.
 */
import { expect, test, vi } from 'vitest';
import { Input } from '../input/Input.ts';
import { press, testShell } from '../testing/testShell.ts';
import { findPart } from '../ui/elements.ts';
import { inviteToPlay } from './inviteToPlay.ts';

test("the game's keys wait for the player's click, and need no locked mouse", async () => {
  const shell = testShell();
  const input = new Input(document.createElement('canvas'));
  const lock = vi.spyOn(input.dom, 'requestPointerLock').mockRejectedValue(new Error('no lock'));
  const started = inviteToPlay({ input }, shell);
  const playedKeys = () => {
    const codes = ['KeyI', 'KeyF', 'KeyT', 'KeyW'];
    for (const code of codes) press(code);
    const played = codes.filter(code => input.hit(code) || input.down(code));
    for (const code of codes) window.dispatchEvent(new KeyboardEvent('keyup', { code }));
    // Clears the hits of this round, so that the next one counts only its own presses.
    input.endFrame();
    return played;
  };
  expect(playedKeys()).toEqual([]);
  findPart(shell.root, '.qx-start').click();
  await started;
  expect(lock).toHaveBeenCalledOnce();
  // Neither photo mode nor an open panel may take the keys away again.
  shell.setPhotoMode(true);
  expect(playedKeys()).toHaveLength(4);
  shell.togglePanel(true);
  expect(playedKeys()).toHaveLength(4);
  shell.dispose();
});
