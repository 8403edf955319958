import type { UiShell } from '../ui/UiShell.ts';
import type { App } from './App.ts';

type Invited = Pick<App, 'input' | 'game' | 'audio'>;

/** Waits over the view for the player, whose click or key hands the game its keys, the mouse and the sound. */
export function inviteToPlay({ input, game, audio }: Invited, shell: UiShell, onStart?: () => void) {
  input.enabled = false;
  return shell.showStartOverlay(() => {
    input.enabled = true;
    onStart?.();
    // Panels that the self-test has opened need the pointer.
    if (!game?.hud?.invOpen && !game?.hud?.standOpen) input.requestLock();
    audio?.resume();
    // A hidden page gets no frames: its engine and reel would sound on at one pitch.
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) audio?.pause();
      else audio?.resume();
    });
  });
}
