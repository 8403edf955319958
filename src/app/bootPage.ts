/*
 * Brings the page from an empty shell to a running game. The shell is built first, so that loading
 * progress and errors have somewhere to appear; then the app loads, and the last steps wire up
 * mouse, settings and game interface. From there the query string decides: with `bench` the bench
 * takes control of the frames, otherwise the frame loop starts and the start overlay waits for the
 * player.
 */
import { openGameInterface } from '../game/openGameInterface.ts';
import { SettingsPanel } from '../ui/SettingsPanel.ts';
import { getLanguage, translate } from '../ui/translation.ts';
import { UiShell } from '../ui/UiShell.ts';
import { App } from './App.ts';
import { inviteToPlay } from './inviteToPlay.ts';
import { keepWindowLarge } from './keepWindowLarge.ts';
import { restartOnce, watchGpu } from './watchGpu.ts';

/** Starts the game in the page, and shows on the loading screen why it did not start. */
export async function bootPage() {
  // Must come before the shell and the app, so that their frame requests already go through the
  // replacement. The word boundary lets `?bench` and `&bench=1` match, but not `?benchmark`.
  if (/[?&]bench\b/.test(location.search)) keepHiddenPageRunning();
  keepWindowLarge();
  const shell = new UiShell();
  if (!/[?&]bench\b/.test(location.search)) watchGpu(shell);
  const app = new App();
  window.__ui = shell;
  window.__app = app;
  try {
    await app.init((fraction, text, target) => shell.setLoading(fraction, text, target));
    // Awaited inside the try: a rejection from these steps would otherwise miss the catch below.
    await finishStartup(app, shell);
  } catch (error) {
    console.error(error);
    showFailure(shell, error instanceof Error ? error.message : String(error));
  }
}

async function finishStartup(app: App, shell: UiShell) {
  const { qs } = app;
  takeMouseOnClick(app, shell);
  app.ui = new SettingsPanel(app, shell);
  if (app.game && app.terrainData) openGameInterface(app.game, shell, app.terrainData, app.portrait);
  // The promise is kept instead of awaited here, so that the bench can start without waiting for
  // the loader to go.
  const gone = shell.hideLoader();
  // The bench drives every frame itself, and has nobody to wait for.
  if (qs.has('bench')) return startBench(app);
  await gone;
  // Before the first frame: without the overlay the guide would open by itself.
  const selfTest = await loadSelfTest(app);
  app.start();
  // With `auto` the self-test runs at once and the start callback skips it; without, it waits for
  // the player. Either way it runs once at most.
  const runsAtOnce = qs.has('auto');
  if (runsAtOnce) selfTest?.run();
  inviteToPlay(app, shell, () => {
    if (!runsAtOnce) selfTest?.run();
  });
}

/** A click on the view also wakes the sound. */
function takeMouseOnClick(app: App, shell: UiShell) {
  const { input, engine } = app;
  input.onLockFail = () => {
    shell.toast('Mouse lock failed — click the view to look around', 3200);
  };
  engine.canvas.addEventListener('click', () => {
    if (shell.isPointerOverUI) return;
    input.requestLock();
    app.audio?.resume();
  });
}

async function loadSelfTest(app: App) {
  const which = app.qs.get('test');
  if (which === null) return undefined;
  const { AppTest } = await import('./selfTest/AppTest.ts');
  window.__appTest = new AppTest(app, which);
  return window.__appTest;
}

async function startBench(app: App) {
  const { qs } = app;
  const { Bench } = await import('./Bench.ts');
  const { SoundRecorder } = await import('./SoundRecorder.ts');
  window.__recorder = new SoundRecorder(app);
  const bench = new Bench(app);
  window.__bench = bench;
  // A missing, unreadable or zero parameter gives the default: `runs=3` yields 3, but `runs=abc`
  // and `runs=0` both yield 1.
  const number = (name: string, otherwise: number) => Number(qs.get(name)) || otherwise;

  const auto = qs.get('auto');
  if (auto !== null) window.__job = bench.auto(auto, { runs: number('runs', 1) });
  if (qs.has('wdbg') && app.waterMaterial) app.waterMaterial.debugMode.value = Number(qs.get('wdbg'));
  const shots = qs.get('shots');
  if (shots !== null) {
    window.__job = bench.shots(shots.split(','), {
      tag: qs.get('tag') || 'shot',
      dt: number('dt', 0),
      seq: number('seq', 1),
      every: number('every', 1),
    });
  }
}

function showFailure(shell: UiShell, message: string) {
  const reason = (getLanguage() === 'zh' ? '加载失败：' : 'Loading failed: ') + translate(message);
  // The raw message is tested, not the reason, because the translated text need not contain these
  // English words.
  if (/instance|webgpu|gpu|device/i.test(message)) restartOnce(shell, reason);
  else shell.setLoadingError(reason);
}

/** A hidden page gets no display frames: its callbacks then run from a timer, so that jobs go on. */
function keepHiddenPageRunning() {
  // The browser's own functions are kept before they are replaced, or the new ones would call
  // themselves. They need the window as their receiver, hence the bind.
  const request = window.requestAnimationFrame.bind(window);
  const cancel = window.cancelAnimationFrame.bind(window);
  const timers = new Map<number, number>();
  window.requestAnimationFrame = callback => {
    // Display frame and timer race for the same callback. Whichever comes first cancels the other,
    // so the callback runs once.
    const id = request(now => {
      clearTimeout(timers.get(id));
      timers.delete(id);
      callback(now);
    });
    if (document.hidden) {
      const timer = window.setTimeout(() => {
        cancel(id);
        timers.delete(id);
        callback(performance.now());
      }, 16);
      // Filed under the id that the caller receives, so that cancelAnimationFrame can find the
      // timer as well.
      timers.set(id, timer);
    }
    return id;
  };
  window.cancelAnimationFrame = id => {
    clearTimeout(timers.get(id));
    timers.delete(id);
    cancel(id);
  };
}
