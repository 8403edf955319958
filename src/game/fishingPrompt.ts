/*
 * Chooses the one hint line about fishing from the state of rod, bite and fight. It changes
 * nothing and keeps nothing, so it can be asked at any time. Null means that there is nothing to
 * say.
 */
import type { InteractionPrompt } from '../player/PlayerController.ts';
import type { Game } from './Game.ts';

/** Where one stands close enough to the water to think of fishing. */
const SHORE_SURFACES: ReadonlySet<string> = new Set(['wood', 'wetsand', 'water']);

/** What the rod lets the player do now, and with which button. */
export function fishingPrompt({ rod, angling, world }: Game): InteractionPrompt | null {
  const { player } = world;
  if (!rod.equipped) {
    // On deck the surface underfoot does not matter.
    const isByWater = player.mode === 'deck' || SHORE_SURFACES.has(player.surface);
    return isByWater ? { key: 'R', text: 'Take out the rod' } : null;
  }
  switch (rod.state) {
    case 'idle':
      return { key: 'LMB', text: 'Hold to wind up, release to cast   ·   R  put the rod away' };
    case 'windup':
      return { key: 'LMB', text: 'Release to cast (hold longer to cast farther)' };
    case 'floating':
      if (angling.bite?.phase === 'take') return { key: 'LMB', text: 'Strike now!' };
      if (angling.bite?.phase === 'nibble') {
        // There is no button to press yet, hence the dots.
        return { key: '…', text: "Something's nibbling · wait until the bobber is pulled under" };
      }
      return { key: 'RMB', text: 'Waiting for a bite · right-click to reel the line in' };
    case 'retrieving':
      return { key: 'RMB', text: 'Reeling in' };
    case 'fighting': {
      // The upper end of the band still counts as fine; only more than that warns.
      const isTooTight = angling.fight && angling.fight.tension > angling.fight.band[1];
      return {
        key: 'LMB',
        text: isTooTight ? 'Too much tension · let go!' : 'Hold to reel · let go when the tension goes red',
      };
    }
    default:
      return null;
  }
}
