/*
 * Adds the Performance tab, with a folder of live readings and a folder of quality controls. The
 * readings are functions, so each call picks up the game's current numbers and not those from when
 * the tab was built. The quality controls are bound to the panel state and pass changes on in
 * whatever form the partner takes: a method call, a flag, a mode or a uniform handle.
 */
import type { UiShell } from '../UiShell.ts';
import type { PanelState } from './PanelState.ts';
import { percent } from './percent.ts';
import type { TunableGame } from './TunableGame.ts';

/** What a frame costs, and what it may. */
export function addPerformanceTab(ui: UiShell, game: TunableGame, state: PanelState): void {
  const { post, sceneRenderer, shadows, waterMaterial } = game;
  const tab = ui.addTab('performance', 'Performance', 'performance');

  const live = tab.addFolder('Live', { icon: 'gauge' });
  // The counters are optional; a missing one reads as 0.
  live.addInfo({ label: 'Frame rate', get: () => `${(game.fps ?? 0).toFixed(0)} fps` });
  live.addInfo({ label: 'CPU per frame', get: () => `${(game.cpuMs ?? 0).toFixed(2)} ms` });
  if (sceneRenderer) {
    live.addInfo({ label: 'Render size', get: () => `${sceneRenderer.width} × ${sceneRenderer.height}` });
  }

  const quality = tab.addFolder('Quality', { icon: 'layers' });
  if (post) {
    quality.addSlider({
      label: 'Render scale',
      object: state,
      key: 'renderScale',
      min: 0.5,
      step: 0.05,
      format: percent,
      tooltip: 'Internal resolution; the temporal upscaler reconstructs the full output resolution.',
      // The arrow keeps game as the receiver, which handing over the bare method would lose.
      onChange: scale => game.setRenderScale(scale),
    });
    quality.addSelect({
      label: 'Anti-aliasing',
      object: state,
      key: 'aa',
      value: state.aa,
      options: [
        { label: 'Off', value: 0 },
        { label: '2x', value: 2 },
        { label: '4x', value: 4 },
        { label: '8x', value: 8 },
        { label: '16x', value: 16 },
      ],
      tooltip:
        'Temporal anti-aliasing: each pixel averages this many sub-pixel sample positions over successive frames (it also smooths dithered fades and shadow noise). More samples cost nothing per frame but take a few more frames to settle.',
      onChange: value => {
        // Works whether the choice arrives as a number or as text: 8 and '8' both give 8 samples.
        const samples = Number(value);
        post.aaMode = samples > 0 ? 'taa' : 'none';
        // Off changes the mode alone. The override is left as it was, so a count of 0 is never
        // written to it.
        if (samples > 0) post.taau.jitterPhaseOverride = samples;
      },
    });
  }
  if (shadows) {
    quality.addToggle({
      label: 'Shadows',
      object: state,
      key: 'shadows',
      onChange: on => {
        shadows.enabled = on;
      },
    });
  }
  if (waterMaterial) {
    quality.addToggle({
      label: 'Water reflections',
      object: state,
      key: 'ssr',
      tooltip: 'Screen-space reflections of the pier, boats and hills on the water.',
      onChange: on => {
        // The uniform holds a number, so the switch is written as 1 or 0.
        waterMaterial.params.ssr.value = on ? 1 : 0;
      },
    });
  }
}
