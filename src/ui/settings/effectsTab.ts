/*
 * Adds the Effects tab, whose sliders are bound to fields of the panel state, while the handlers
 * made by into write the same number to a uniform handle. Without a post chain there is no tab at
 * all, so bounce light goes missing too, even if the game has it. Bounce light, motion blur and
 * lens flare each need a partner of their own as well.
 */
import type { SliderOptions } from '../controls/SliderControl.ts';
import type { UiShell } from '../UiShell.ts';
import { into } from './into.ts';
import type { PanelState } from './PanelState.ts';
import type { TunableGame } from './TunableGame.ts';

/** What happens to the picture after it is drawn. */
export function addEffectsTab(ui: UiShell, { post, groundBounce }: TunableGame, state: PanelState): void {
  if (!post) return;
  const { params, motionBlur, flare } = post;
  const folder = ui
    .addTab('effects', 'Effects', 'effects')
    .addFolder('Post-processing', { icon: 'sparkles' });
  // The shared step comes before the spread, so an entry's own options win: film grain moves by
  // 0.001, saturation by the common 0.01.
  const add = (label: string, key: keyof PanelState, options: Omit<SliderOptions, 'object' | 'key'>) =>
    folder.addSlider({ label, object: state, key, step: 0.01, ...options });

  add('Ambient occlusion', 'ao', { max: 1.5, onChange: into(params.aoStrength) });
  if (groundBounce) {
    add('Bounce light', 'bounce', {
      max: 2,
      tooltip:
        'Sunlight reflected off the ground (bright sand) onto undersides and shaded faces: pier, eaves, hulls, trunks. 0 = off.',
      onChange: into(groundBounce.strength),
    });
  }
  add('Sharpen', 'sharpen', {
    tooltip: 'Contrast-adaptive sharpening after the temporal anti-aliasing.',
    onChange: into(params.sharpen),
  });
  if (motionBlur) {
    add('Motion blur', 'motionBlur', {
      step: 0.05,
      // The shutter is a share of a full turn: 0.5 reads as 180°, and exactly 0 as Off.
      format: shutter => (shutter === 0 ? 'Off' : `${Math.round(shutter * 360)}°`),
      tooltip: 'Camera and object motion blur, as a shutter angle (180° = film look). 0 turns it off.',
      onChange: into(motionBlur.shutter),
    });
  }
  add('Bloom', 'bloom', { max: 0.3, step: 0.005, onChange: into(params.bloom) });
  if (flare) add('Lens flare', 'flare', { max: 2, step: 0.05, onChange: into(flare.strength) });
  add('Saturation', 'saturation', { min: 0.5, max: 1.5, onChange: into(params.saturation) });
  add('Contrast', 'contrast', { min: 0.8, max: 1.3, onChange: into(params.contrast) });
  add('Vignette', 'vignette', { onChange: into(params.vignette) });
  add('Film grain', 'grain', { max: 0.06, step: 0.001, onChange: into(params.grain) });
}
