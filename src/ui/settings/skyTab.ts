/*
 * Adds the Sky tab, with folders for the sun and the atmosphere. Time of day and azimuth are bound
 * straight to the game's settings; the other controls work on the panel state and hand their value
 * on when it changes. The clock uses two state fields for one setting: advance says whether time
 * runs and timeSpeed remembers how fast, while settings.timeSpeed is set to 0 to stop it.
 */
import type { SliderControl } from '../controls/SliderControl.ts';
import type { UiShell } from '../UiShell.ts';
import { into } from './into.ts';
import type { PanelState } from './PanelState.ts';
import { percent } from './percent.ts';
import type { TunableGame } from './TunableGame.ts';

/** The exposure that 0 EV stands for. */
const EXPOSURE = 0.55;

/** Sun, time and atmosphere. Returns the control that only shows while time runs. */
export function addSkyTab(ui: UiShell, game: TunableGame, state: PanelState): SliderControl {
  const { settings, clouds, haze, airMotes } = game;
  const tab = ui.addTab('sky', 'Sky', 'sky');

  const sun = tab.addFolder('Sun', { icon: 'clock' });
  sun.addTimeOfDay({ label: 'Time of day', object: settings, key: 'timeOfDay' });
  sun.addSlider({
    label: 'Sun azimuth',
    object: settings,
    key: 'sunAzimuth',
    min: -180,
    max: 180,
    step: 1,
    // Shows -45 as −45°, with a true minus sign in place of the hyphen.
    format: degrees => `${Math.round(degrees)}°`.replace('-', '−'),
    tooltip:
      "Turns the sun's path around the island (0 = the real path: rises in the east, sets in the west).",
  });
  sun.addToggle({
    label: 'Advance time',
    object: state,
    key: 'advance',
    onChange: advance => {
      // Stopping writes 0 to the game but leaves the speed in the state, so a clock set to 0.2 h/s
      // resumes at 0.2.
      settings.timeSpeed = advance ? state.timeSpeed : 0;
      // The const speed is declared further down, so this handler must not run before the slider
      // exists, or it would throw.
      speed.setVisible(advance);
    },
  });
  const speed = sun
    .addSlider({
      label: 'Time speed',
      object: state,
      key: 'timeSpeed',
      min: 0.002,
      max: 1,
      log: true,
      unit: 'h/s',
      onChange: value => {
        // A speed chosen while the clock is stopped stays in the state and must not start it.
        if (state.advance) settings.timeSpeed = value;
      },
    })
    .setVisible(state.advance);

  const atmosphere = tab.addFolder('Atmosphere', { icon: 'cloud' });
  if (clouds) {
    atmosphere.addSlider({
      label: 'Cloud cover',
      object: state,
      key: 'clouds',
      step: 0.01,
      format: percent,
      onChange: into(clouds.coverage),
    });
  }
  // Cirrus is optional even where there are clouds, so it has a test of its own.
  if (clouds?.cirrus) {
    atmosphere.addSlider({
      label: 'Cirrus',
      object: state,
      key: 'cirrus',
      step: 0.01,
      format: percent,
      onChange: into(clouds.cirrus),
    });
  }
  if (haze) {
    atmosphere.addSlider({
      label: 'Haze',
      object: state,
      key: 'haze',
      max: 4,
      step: 0.05,
      tooltip:
        'Aerial perspective and marine haze density (1 = about 20 km visibility at sea level, 0 = clear air).',
      onChange: into(haze.density),
    });
    atmosphere.addSlider({
      label: 'Sun shafts',
      object: state,
      key: 'shafts',
      max: 3,
      step: 0.05,
      tooltip:
        'Volumetric light shafts and crepuscular rays in the haze (shadows of palms, the pier, hills and clouds). 0 turns them off.',
      onChange: into(haze.shafts),
    });
  }
  if (airMotes) {
    atmosphere.addSlider({
      label: 'Air particles',
      object: state,
      key: 'air',
      max: 2,
      step: 0.01,
      tooltip:
        'Dust, pollen, salt haze, seed fluff and the odd gnat drifting in the air: they catch the light when backlit by the sun. 0 turns them off.',
      onChange: into(airMotes.intensity),
    });
  }
  atmosphere.addSlider({
    label: 'Exposure',
    object: state,
    key: 'exposure',
    min: -3,
    max: 3,
    step: 0.1,
    unit: 'EV',
    onChange: stops => {
      // Each stop doubles or halves the exposure: +1 gives 1.1 and -1 gives 0.275. Working from
      // the constant, not from the current setting, keeps successive moves from adding up.
      settings.exposure = EXPOSURE * 2 ** stops;
    },
  });
  return speed;
}
