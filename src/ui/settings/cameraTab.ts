/*
 * Builds the Camera tab, whose controls act on the game at once, except for the language, which is
 * stored and then needs a page reload. Field of view is the one control bound to the panel state.
 */
import { getLanguage, setLanguage } from '../translation.ts';
import type { UiShell } from '../UiShell.ts';
import type { PanelState } from './PanelState.ts';
import type { TunableGame } from './TunableGame.ts';

/** The view, and the language it is described in. */
export function addCameraTab(ui: UiShell, game: TunableGame, state: PanelState): void {
  const { player, boatCtl, camera } = game;
  const view = ui.addTab('camera', 'Camera', 'camera').addFolder('View', { icon: 'camera' });
  if (player && boatCtl) {
    view.addSelect({
      label: 'Boat camera',
      // Its own, as the V key changes it too.
      object: player,
      key: 'camMode',
      segmented: true,
      options: { '1st person': 'first', '3rd person': 'third' },
    });
  }
  view.addSlider({
    label: 'Field of view',
    object: state,
    key: 'fov',
    min: 35,
    max: 100,
    step: 1,
    unit: '°',
    onChange: degrees => {
      camera.fov = degrees;
      // three.js keeps the projection matrix it has built, so a new fov doesn't show until this
      // call.
      camera.updateProjectionMatrix();
    },
  });
  view.addButton({
    label: 'Free camera (F)',
    icon: 'camera',
    onClick: () => game.toggleFreeCam(),
  });
  view.addSelect({
    label: 'Language',
    value: getLanguage(),
    segmented: true,
    options: { 中文: 'zh', English: 'en' },
    onChange: language => {
      // Without this test, picking the current language again would reload the page for no change.
      if (language === getLanguage()) return;
      setLanguage(language);
      location.reload();
    },
  });
}
