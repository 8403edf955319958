/*
 * Builds the Ocean tab and derives wave, foam and water colour values from its settings. The wind
 * and whitecap handlers take no value of their own: they read the panel state, so a control must
 * have stored its new number there before it calls them. Wave settings go to the ocean object,
 * while wind and water colour go to the shared uniforms, so a wind change has to reach both
 * places.
 */
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { clamp } from '../../math/numbers.ts';
import type { UiShell } from '../UiShell.ts';
import type { PanelState } from './PanelState.ts';
import { seaStatePresets } from './seaStatePresets.ts';
import type { TunableGame, TunableOcean } from './TunableGame.ts';

/** Sea state and water. */
export function addOceanTab(ui: UiShell, { fft, shore }: TunableGame, state: PanelState): void {
  if (!fft) return;
  const wind = () => applyWind(fft, state);
  const whitecaps = () => applyWhitecaps(fft, state);
  const tab = ui.addTab('ocean', 'Ocean', 'ocean');

  const sea = tab.addFolder('Sea state', { icon: 'wind' });
  sea.addPresets({
    label: 'Conditions',
    active: 'Breezy',
    presets: Object.entries(seaStatePresets).map(([label, values]) => ({
      label,
      icon: label.toLowerCase(),
      // The state must take the preset first, because wind and whitecaps read from it. Wind
      // direction and clarity belong to no preset and keep their values.
      apply: () => {
        Object.assign(state, values);
        wind();
        whitecaps();
        fft.choppiness.value = state.chop;
        // Surf height and period are in the state by now, but only a game with a shore has handles
        // to receive them.
        if (!shore) return;
        shore.amplitude.value = state.surf;
        shore.period.value = state.period;
      },
    })),
  });
  sea.addSlider({
    label: 'Wind speed',
    object: state,
    key: 'wind',
    min: 0.5,
    max: 30,
    step: 0.1,
    unit: 'm/s',
    tooltip: 'Wind 10 m above the sea. Drives the local wind waves, whitecaps and spray.',
    // The foam bias depends on wind speed too, so the whitecaps are worked out again.
    onChange: () => {
      wind();
      whitecaps();
    },
  });
  sea.addSlider({
    label: 'Wind direction',
    object: state,
    key: 'windDir',
    max: 360,
    step: 1,
    unit: '°',
    onChange: wind,
  });
  sea.addSlider({
    label: 'Fetch',
    object: state,
    key: 'fetch',
    min: 5,
    max: 2000,
    log: true,
    unit: 'km',
    tooltip: 'Distance the wind has blown over open water: longer fetch, longer and higher waves.',
    onChange: wind,
  });
  sea.addSlider({
    label: 'Choppiness',
    object: state,
    key: 'chop',
    max: 1.6,
    step: 0.01,
    tooltip: 'Horizontal displacement: sharp crests, wide troughs.',
    onChange: value => {
      fft.choppiness.value = value;
    },
  });
  sea.addSlider({ label: 'Ocean swell', object: state, key: 'swell', max: 2, step: 0.01, onChange: wind });
  sea.addSlider({ label: 'Whitecaps', object: state, key: 'whitecaps', step: 0.01, onChange: whitecaps });

  tab.addFolder('Water', { icon: 'droplet' }).addSlider({
    label: 'Clarity',
    object: state,
    key: 'clarity',
    min: 0.3,
    max: 2,
    step: 0.01,
    tooltip: 'Lower = more suspended sediment and plankton (greener, murkier).',
    onChange: applyClarity,
  });
}

function applyWind(fft: TunableOcean, { wind, windDir, fetch, swell }: PanelState): void {
  fft.local.windSpeed = wind;
  fft.local.windDirection = windDir;
  fft.local.fetch = fetch;
  fft.swell.scale = swell;
  // Runs once after all four numbers are written, so the spectrum never sees a half-changed sea.
  fft.updateSpectrumUniforms();
  // Degrees become a unit vector: 0 gives (1, 0) and 90 gives (0, 1).
  const direction = (windDir * Math.PI) / 180;
  sharedUniforms.windDir.value.set(Math.cos(direction), Math.sin(direction));
  sharedUniforms.windSpeed.value = wind;
}

function applyWhitecaps(fft: TunableOcean, { wind, whitecaps }: PanelState): void {
  // Wind 7 with whitecaps 0.5 gives 0.5 + 0.08 + 0 = 0.58. The wind's part stays between -0.05 and
  // 0.12, limits reached at 2 and 19 m/s.
  fft.foamBias.value = 0.5 + 0.16 * whitecaps + 0.01 * clamp(wind - 7, -5, 12);
  fft.foamDecay.value = 0.6 - 0.35 * whitecaps;
}

/** Murky water absorbs somewhat more and scatters much more; clarity 1 is the water at the start. */
function applyClarity(clarity: number): void {
  // Clarity 0.5 gives murk 2, so absorption grows 1.4 times and scattering 4 times. The floor of
  // 0.2 keeps the division finite.
  const murk = 1 / Math.max(0.2, clarity);
  // Starting again from the base colour keeps repeated slider moves from multiplying up.
  sharedUniforms.waterAbsorption.value.set(0.42, 0.075, 0.035).multiplyScalar(0.6 + 0.4 * murk);
  sharedUniforms.waterScattering.value.set(0.012, 0.018, 0.024).multiplyScalar(murk * murk);
}
