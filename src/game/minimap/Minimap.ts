/*
 * Shows a round map that turns with the camera. The constructor builds the elements and starts a
 * painter; after that `update` must run each frame. It first advances the painting, then sets the
 * shared view from the camera, and only then places the canvas, markers, fish rings and zones,
 * since all of them read that view. Marks beyond the rim are held at its edge.
 */
import { approach, lerp } from '../../math/numbers.ts';
import { makeElement } from '../../ui/elements.ts';
import { LiveElement } from '../../ui/LiveElement.ts';
import type { Game } from '../Game.ts';
import { chandlerySite, fishStandSite } from '../places/sites.ts';
import { type ZoneId, zoneIds, zoneTable } from '../zones.ts';
import { findRichestWater, type RichPlace } from './findRichestWater.ts';
import { drawLandmarks, MAP_SIZE, MapPainter, type MapTerrain } from './MapPainter.ts';
import { MapView } from './MapView.ts';
import { minimapIcons } from './minimapIcons.ts';
import './Minimap.css';

/** Metres from the middle to the rim. */
const RANGE_ON_LAND = 110;
const RANGE_AT_SEA = 240;
/**
 * Seconds between two searches for fish.
 */
const FINDER_INTERVAL = 1.5;
/** Pixels between marks and rim. */
const MARKER_MARGIN = 12;
const FISH_MARGIN = 14;
const NORTH_MARGIN = 9;
/**
 * So many metres away that the point lies due north for any place on the map, and its mark always
 * rests on the rim.
 */
const FAR_NORTH = -1e6;

type MarkerId = 'joe' | 'marta' | 'boat';

/**
 * `place` is a function because it is asked anew each frame: the boat moves, and at times there is
 * nothing to show.
 */
interface Marker {
  id: MarkerId;
  mark: LiveElement;
  arrow: LiveElement;
  /** Undefined while there is nothing to show. */
  place: () => { readonly x: number; readonly z: number } | undefined;
}

/**
 * The arrow sits inside the mark but has its own wrapper, so it can be turned without turning the
 * icon.
 */
function createMarker(id: MarkerId, icon: string, place: Marker['place']): Marker {
  const arrow = makeElement('i', 'gm-mk-arrow');
  const disc = makeElement('span', 'gm-mk-disc', { html: icon });
  const mark = new LiveElement(makeElement('div', `gm-mk is-${id}`, {}, arrow, disc));
  return { id, mark, arrow: new LiveElement(arrow), place };
}

/** The round map in the corner, with the player in its middle and what lies ahead on top. */
export class Minimap {
  radiusM = RANGE_ON_LAND;
  readonly markers: readonly Marker[];
  readonly el: HTMLElement;

  private readonly _view = makeElement('div', 'gm-map-view');
  /**
   * The canvas has as many pixels as the painter fills, so the finished image fits it one to one.
   */
  private readonly _canvas = new LiveElement(
    makeElement('canvas', 'gm-map-land', { width: MAP_SIZE, height: MAP_SIZE }),
  );
  private readonly _north = new LiveElement(makeElement('div', 'gm-map-n', { text: 'N' }));
  /**
   * The rings are paired by index with the places found, the best first.
   */
  private readonly _fish = [0, 1].map(
    () => new LiveElement(makeElement('div', 'gm-map-fish', {}, makeElement('i'), makeElement('i'))),
  );
  private readonly _zones = zoneIds.map(id => ({
    id,
    mark: new LiveElement(makeElement('div', 'gm-map-zone', { 'data-zone-id': id })),
  }));
  private readonly _place = new MapView();
  /**
   * Undefined once the map is on the canvas.
   */
  private _painter: MapPainter | undefined;
  private _fishPlaces: readonly RichPlace[] = [];
  private _fishDue = 0;
  /** Pixels; unknown at first. */
  private _viewSize = -1;

  constructor(
    parent: HTMLElement,
    readonly game: Game,
    private readonly _terrain: MapTerrain,
  ) {
    const { player, boat } = game.world;
    // While the player is aboard, the boat's marker would lie under the player's own, so it is
    // given no place.
    const isAboard = () => player.mode === 'boat' || player.mode === 'deck';
    this.markers = [
      createMarker('joe', minimapIcons.fish, () => fishStandSite),
      createMarker('marta', minimapIcons.anchor, () => chandlerySite),
      createMarker('boat', minimapIcons.boat, () => (isAboard() ? undefined : boat?.position)),
    ];
    this._painter = new MapPainter(_terrain);
    const elements = (marks: readonly LiveElement[]) => marks.map(({ el }) => el);
    const zones = makeElement('div', 'gm-map-zones', {}, ...elements(this._zones.map(({ mark }) => mark)));
    const marks = makeElement(
      'div',
      'gm-map-marks',
      {},
      ...elements([...this._fish, this._north, ...this.markers.map(({ mark }) => mark)]),
    );
    const me = makeElement('div', 'gm-map-me', {
      html: '<svg viewBox="0 0 24 24"><path d="M12 3l7 17-7-4-7 4z"/></svg>',
    });
    this._view.append(this._canvas.el, makeElement('div', 'gm-map-vig'), zones, marks, me);
    this.el = makeElement('div', 'gm-map qx-glass', { 'aria-hidden': 'true' }, this._view);
    parent.append(this.el);
    // Keeps the width at hand, so that `update` need not measure the layout each frame; until the
    // first report it reads `clientWidth`.
    new ResizeObserver(([{ contentRect }]) => {
      this._viewSize = contentRect.width;
    }).observe(this._view);
  }

  /** Lets these markers pulse, and no others. */
  highlight(ids: readonly MarkerId[] = []): void {
    // Called without ids, it stops all pulsing.
    for (const { id, mark } of this.markers) mark.toggle('is-hot', ids.includes(id));
  }

  update(dt: number): void {
    this._paint();
    const width = this._viewSize < 0 ? this._view.clientWidth : this._viewSize;
    // Painting has already advanced by now, so a map without width still gets finished.
    if (!width) return;
    const { player, camera } = this.game.world;
    // Any mode other than walking gets the wide range.
    const range = player.mode === 'walk' ? RANGE_ON_LAND : RANGE_AT_SEA;
    // The radius glides toward its range, and an update with `dt` 0 leaves it where it is.
    this.radiusM = lerp(this.radiusM, range, approach(1.5, dt));
    const { _place: view } = this;
    view.look(camera, width, this.radiusM);
    view.turn(this._canvas);
    for (const { mark, arrow, place } of this.markers) {
      const at = place();
      mark.toggle('is-off', !at);
      if (at) mark.toggle('is-edge', view.place(mark, at.x, at.z, MARKER_MARGIN, arrow));
    }
    view.place(this._north, view.x, view.z + FAR_NORTH, NORTH_MARGIN);
    this._showFish(dt);
    this._showZones();
  }

  private _paint(): void {
    // Returns both while rows are still to come and after the painter is gone.
    if (!this._painter?.step()) return;
    const context = this._canvas.el.getContext('2d');
    // `putImageData` replaces whatever is on the canvas, so the landmarks have to come after it.
    context?.putImageData(new ImageData(this._painter.pixels, MAP_SIZE), 0, 0);
    if (context) drawLandmarks(context, this._terrain.pads);
    // Dropping the painter lets its buffers go and keeps `step` from running again.
    this._painter = undefined;
  }

  private _showFish(dt: number): void {
    const { finder } = this.game.state.stats;
    const { _place: view } = this;
    // Runs down without a finder too, so the first update after one is fitted usually searches at
    // once.
    this._fishDue -= dt;
    if (finder && this._fishDue <= 0) {
      this._fishDue = FINDER_INTERVAL;
      // Searching to 0.85 of the radius keeps the places found within the rim. They stay fixed
      // until the next search, while the rings are placed again every frame.
      this._fishPlaces = findRichestWater(this._terrain, view.x, view.z, 0.85 * this.radiusM);
    }
    this._fish.forEach((ring, i) => {
      // With fewer places than rings, the spare ring gets undefined and is hidden.
      const place = finder ? this._fishPlaces[i] : undefined;
      ring.toggle('is-on', !!place);
      if (place) view.place(ring, place.x, place.z, FISH_MARGIN);
    });
  }

  private _showZones(): void {
    const { stats, explore } = this.game.state;
    for (const { id, mark } of this._zones) {
      mark.toggle('is-on', !!stats.plotter);
      if (!stats.plotter) continue;
      const { x, z, radius } = zoneTable[id];
      // At one pixel a metre, a zone of 60 m radius becomes a circle 120 pixels wide.
      const diameter = 2 * radius * this._place.scale;
      const isUnlocked = hasDay(explore.unlocked, id);
      // Unlocked outranks visited, so each mark bears exactly one of the three classes below.
      const isVisited = !isUnlocked && hasDay(explore.visited, id);
      mark.style('width', diameter, 'px');
      mark.style('height', diameter, 'px');
      mark.toggle('is-unlocked', isUnlocked);
      mark.toggle('is-visited', isVisited);
      mark.toggle('is-locked', !isUnlocked && !isVisited);
      // Half the diameter as margin keeps the whole circle inside the window; a circle as large as
      // the window is left where it belongs.
      mark.toggle('is-edge', this._place.place(mark, x, z, Math.max(4, diameter / 2)));
    }
  }
}

/**
 * A stored day of 0 still counts as a day.
 */
function hasDay(days: Partial<Record<ZoneId, number>>, id: ZoneId): boolean {
  return days[id] !== undefined;
}
