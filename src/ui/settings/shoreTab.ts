/*
 * Adds the Shore tab with a folder for each of surf, wake and caustics that the game has. Its
 * sliders are bound to the panel state, and into passes a change straight to the partner's uniform
 * handle, with no further call needed. Wave height and period share their state fields with the
 * ocean tab's presets, so both tabs have to mean the same quantity by them.
 */
import type { UiShell } from '../UiShell.ts';
import { into } from './into.ts';
import type { PanelState } from './PanelState.ts';
import type { TunableGame } from './TunableGame.ts';

/** Surf, the boat's wake and caustics. */
export function addShoreTab(
  ui: UiShell,
  { shore, breakers, wake, caustics }: TunableGame,
  state: PanelState,
): void {
  // Breakers aren't tested here, because their sliders sit inside the surf folder: without a shore
  // they would have no place, and the tab would be empty.
  if (!shore && !wake && !caustics) return;
  const tab = ui.addTab('shore', 'Shore', 'shore');

  if (shore) {
    const surf = tab.addFolder('Surf', { icon: 'wave' });
    surf.addSlider({
      label: 'Wave height',
      object: state,
      key: 'surf',
      max: 1.4,
      step: 0.01,
      unit: 'm',
      // The state and the uniform hold an amplitude, while the reader sees the full height from
      // trough to crest: 0.34 shows as 0.68 m.
      format: amplitude => `${(2 * amplitude).toFixed(2)} m`,
      onChange: into(shore.amplitude),
    });
    surf.addSlider({
      label: 'Wave period',
      object: state,
      key: 'period',
      min: 5,
      max: 16,
      step: 0.1,
      unit: 's',
      onChange: into(shore.period),
    });
    // At 0.78, a wave in 1 m of water breaks once it is higher than 0.78 m.
    surf.addSlider({
      label: 'Breaking depth ratio',
      object: state,
      key: 'gamma',
      min: 0.5,
      max: 1.1,
      step: 0.01,
      tooltip: 'Waves break when height exceeds this fraction of the depth.',
      onChange: into(shore.gamma),
    });
    surf.addSlider({
      label: 'Curl',
      object: state,
      key: 'curl',
      max: 1.5,
      step: 0.01,
      onChange: into(shore.curl),
    });
    // Spray and lip sheet need both partners, the shore for the folder and the breakers for the
    // handles.
    if (breakers) {
      surf.addSlider({
        label: 'Spray',
        object: state,
        key: 'spray',
        max: 2,
        step: 0.01,
        tooltip: 'Droplets and mist thrown off breaking crests.',
        onChange: into(breakers.params.spray),
      });
      surf.addSlider({
        label: 'Lip sheet',
        object: state,
        key: 'lip',
        max: 1.5,
        step: 0.01,
        tooltip: 'The thin sheet of water thrown forward by plunging breakers.',
        onChange: into(breakers.params.sheet),
      });
    }
  }

  if (wake) {
    const folder = tab.addFolder('Boat wake', { icon: 'wave', open: false });
    folder.addSlider({
      label: 'Wake height',
      object: state,
      key: 'wakeHeight',
      max: 2,
      step: 0.01,
      onChange: into(wake.amplitude),
    });
    folder.addSlider({
      label: 'Wake foam',
      object: state,
      key: 'wakeFoam',
      max: 1.5,
      step: 0.01,
      onChange: into(wake.foamGain),
    });
  }

  if (caustics) {
    tab.addFolder('Caustics', { icon: 'sun', open: false }).addSlider({
      label: 'Intensity',
      object: state,
      key: 'caustics',
      max: 2,
      step: 0.01,
      onChange: into(caustics.strength),
    });
  }
}
