/*
 * Ties a game to the shell in both directions. The constructor makes the state that the controls
 * are bound to and has each tab add its controls; `update` then reads the game every frame and
 * passes mode, prompt, gauges and depth on to the HUD. The clock can also change outside the
 * panel, and `followClock` brings that back into the state and the controls.
 */
import './styles/shell.css';
import { Vector3 } from 'three';
import type { SliderControl } from './controls/SliderControl.ts';
import { addCameraTab } from './settings/cameraTab.ts';
import { addEffectsTab } from './settings/effectsTab.ts';
import { addOceanTab } from './settings/oceanTab.ts';
import { createPanelState, type PanelState } from './settings/PanelState.ts';
import { addPerformanceTab } from './settings/performanceTab.ts';
import { addShoreTab } from './settings/shoreTab.ts';
import { addSkyTab } from './settings/skyTab.ts';
import type { ShownPlayer, TunableGame } from './settings/TunableGame.ts';
import { UiShell } from './UiShell.ts';

/**
 * Knots in one metre per second: a speed of 6.4 becomes 12.4.
 */
const KNOTS = 1.94384;
/** With this much water above the camera the player dives. */
const DIVING_DEPTH = 0.3;

/**
 * These objects are filled anew on each update instead of being allocated every frame, so their
 * contents are good only for the call that receives them.
 */
const forward = new Vector3();
const stats = { fps: 0, frameMs: 0 };
const gauges = { visible: false, speedKnots: 0, rpm: 0, throttle: 0, heading: 0 };
const depth = { visible: false, meters: 0 };

/** Tunes the running game, and tells the HUD every frame how the player fares. */
export class SettingsPanel {
  readonly app: TunableGame;
  readonly ui: UiShell;
  /** what the controls are bound to */
  readonly s: PanelState;
  private readonly _timeSpeed: SliderControl;

  constructor(app: TunableGame, ui: UiShell = new UiShell()) {
    this.app = app;
    this.ui = ui;
    this.s = createPanelState(app);
    // The tabs need the state made above, and the order of these calls is the order of the tabs.
    addOceanTab(ui, app, this.s);
    addShoreTab(ui, app, this.s);
    this._timeSpeed = addSkyTab(ui, app, this.s);
    addCameraTab(ui, app, this.s);
    addEffectsTab(ui, app, this.s);
    addPerformanceTab(ui, app, this.s);
  }

  /** Shows the clock as it runs, after it was started or stopped with a key. */
  followClock(): void {
    const { timeSpeed } = this.app.settings;
    this.s.advance = timeSpeed !== 0;
    // A stopped clock leaves the last speed in the state instead of putting 0 there.
    if (timeSpeed) this.s.timeSpeed = timeSpeed;
    this._timeSpeed.setVisible(this.s.advance);
    this.ui.refresh();
  }

  update(): void {
    const { app, ui } = this;
    stats.fps = app.fps ?? 0;
    stats.frameMs = app.frameMs ?? 0;
    ui.setStats(stats);
    // The scale in use wins over the setting, which serves only where there is no post-processing.
    this.s.renderScale = app.post?.scale ?? app.settings.renderScale;
    const { player } = app;
    if (app.freeCam || !player) this._showFreeCamera();
    else this._showPlayer(player);
  }

  private _showFreeCamera(): void {
    const { ui } = this;
    ui.setMode('Free camera');
    if (this.app.player) ui.setPrompt('F', 'Walk');
    else ui.setPrompt(null);
    // Called without values, so that gauges from a ride before the switch don't stay on screen.
    ui.setBoatGauges();
    ui.setDepth();
  }

  private _showPlayer(player: ShownPlayer): void {
    const { app, ui } = this;
    // Positive below the surface: water at 0 and a camera at -4.2 give 4.2. Above water it is
    // negative, but then the depth is not visible.
    const under = (app.cameraWaterHeight ?? 0) - app.camera.position.y;
    const diving = player.mode === 'swim' && under > DIVING_DEPTH;
    ui.setMode(modeText(player, diving));
    ui.setPrompt(player.prompt?.key, player.prompt?.text);
    this._showBoat(player.mode === 'boat');
    depth.visible = diving;
    depth.meters = under;
    ui.setDepth(depth);
  }

  private _showBoat(visible: boolean): void {
    const { boatCtl } = this.app;
    // In boat mode without a boat controller the gauges stay hidden, and the old numbers in them
    // don't matter.
    gauges.visible = visible && boatCtl !== undefined;
    if (visible && boatCtl) {
      boatCtl.forward(forward);
      gauges.speedKnots = boatCtl.speed * KNOTS;
      gauges.rpm = boatCtl.rpm;
      gauges.throttle = boatCtl.throttle;
      // North is -z and east is +x: (0.6, 0, -0.8) gives 36.9°. West comes out as -90°, which the
      // added 360 turns into 270, and the remainder keeps the result below 360.
      gauges.heading = ((Math.atan2(forward.x, -forward.z) * 180) / Math.PI + 360) % 360;
    }
    this.ui.setBoatGauges(gauges);
  }
}

function modeText({ mode, camMode }: ShownPlayer, diving: boolean): string {
  if (mode === 'boat') return camMode === 'first' ? 'Boat · 1st person' : 'Boat · 3rd person';
  if (mode === 'deck') return 'On deck';
  if (mode === 'swim') return diving ? 'Diving' : 'Swimming';
  // 'walk' ends here, and so does any mode not named above.
  return 'Walking';
}
