/*
 * Wires up the fixed part of the audio graph: buses, filters and panners that lead through the
 * master gain into a limiter and on to the speakers. Each helper connects its new node to a target
 * that must already exist, so the constructor builds from the output back toward the sources.
 * Gains and filters hold only their starting values here; the nodes are public so that other parts
 * can steer them as the listener moves.
 */
import { dbToGain } from './loudness.ts';
import type { LoopName } from './soundBank.ts';

interface PannerShape {
  /** Metres from which distance counts. */
  refDistance: number;
  /** 0: only the direction is heard. */
  rolloffFactor: number;
}

/** How every sound reaches the ear. Sounds go into one of the buses; `above` ends under water, `under` begins. */
export class SoundGraph {
  readonly limiter: DynamicsCompressorNode;
  readonly master: GainNode;

  readonly aboveOut: GainNode;
  /** What water takes of all that is heard through air. */
  readonly muffle: readonly [BiquadFilterNode, BiquadFilterNode];
  readonly above: GainNode;
  readonly under: GainNode;
  /** At the listener's ears, in air and in water. */
  readonly near: GainNode;
  readonly foot: GainNode;

  readonly surfPan: PannerNode;
  readonly surfFar: GainNode;
  readonly pierPan: PannerNode;
  readonly windLP: BiquadFilterNode;

  readonly boatPan: PannerNode;
  /** The boat from outside, and from the helm. */
  readonly boatOut: GainNode;
  readonly boatIn: GainNode;
  readonly boatSum: GainNode;
  readonly engineLP: BiquadFilterNode;

  readonly rod: GainNode;

  readonly songOut: GainNode;
  readonly songLP: BiquadFilterNode;
  readonly songPan: PannerNode;

  /** Where each loop goes. */
  readonly beds: Readonly<Record<LoopName, AudioNode>>;

  constructor(readonly context: BaseAudioContext) {
    this.limiter = this._limiter();
    // Silent until a volume is applied, which `SoundScape` does right after building the kit.
    this.master = this._gain(0, this.limiter);

    this.aboveOut = this._gain(1, this.master);
    // The later filter of the pair is made first because the earlier one connects to it. The test
    // for being under water relies on these being the first two filters created.
    const second = this._lowpass(20000, 0.54, this.aboveOut);
    this.muffle = [this._lowpass(20000, Math.SQRT1_2, second), second];
    this.above = this._gain(1, this.muffle[0]);
    // The graph starts with the listener in air: this bus is closed while `aboveOut` is open.
    this.under = this._gain(0, this.master);
    // Goes past the muffling filters, straight to the master, whereas `foot` is dulled with the
    // rest of `above`.
    this.near = this._gain(1, this.master);
    this.foot = this._gain(1, this.above);

    // A rolloff of 0 leaves the loudness alone at any distance, so only gains decide how loud the
    // far surf is.
    this.surfPan = this.panner({ refDistance: 1, rolloffFactor: 0 }, this.above);
    this.surfFar = this._gain(1, this.surfPan);
    this.pierPan = this.panner({ refDistance: 3, rolloffFactor: 1.3 }, this.above);
    this.windLP = this._lowpass(1400, 0.5, this.above);

    // In the inverse model the gain is 8 / (8 + (distance - 8)): full up to 8 m, half at 16 m.
    this.boatPan = this.panner({ refDistance: 8, rolloffFactor: 1 }, this.above);
    this.boatOut = this._gain(1, this.boatPan);
    this.boatIn = this._gain(0, this.above);
    this.boatSum = this._gain(1, this.boatOut);
    // One sum feeds both ways of hearing the boat. `boatIn` starts at 0, so at first it is heard
    // only from outside, through the panner.
    this.boatSum.connect(this.boatIn);
    this.engineLP = this._lowpass(1200, 0.6, this.boatSum);

    this.rod = this._gain(1, this._rodSide());

    // The song passes neither `above` nor `under`, so it keeps its own gain, a tenth, whichever of
    // them is closed.
    this.songOut = this._gain(dbToGain(-20), this.master);
    this.songLP = this._lowpass(420, 0.6, this.songOut);
    this.songPan = this.panner({ refDistance: 30, rolloffFactor: 0.5 }, this.songLP);

    const { above, under, boatSum, rod } = this;
    // The type asks for an entry for each `LoopName`, so a new loop won't compile until it is
    // given a place here.
    this.beds = {
      surf_far: this.surfFar,
      wind: this.windLP,
      palms: above,
      crickets: above,
      birds_dawn: above,
      pier_lap: this.pierPan,
      under_reef: under,
      whale_song: this.songPan,
      boat_engine: this.engineLP,
      boat_rush: boatSum,
      boat_lap: boatSum,
      reel_wind: rod,
      reel_drag: rod,
      line_strain: rod,
    };
  }

  panner({ refDistance, rolloffFactor }: PannerShape, into: AudioNode): PannerNode {
    const panner = this.context.createPanner();
    panner.panningModel = 'HRTF';
    panner.distanceModel = 'inverse';
    panner.maxDistance = 10000;
    panner.refDistance = refDistance;
    panner.rolloffFactor = rolloffFactor;
    panner.connect(into);
    return panner;
  }

  private _limiter(): DynamicsCompressorNode {
    const limiter = this.context.createDynamicsCompressor();
    limiter.threshold.value = -4;
    limiter.knee.value = 4;
    // Past the knee, 16 dB more going in adds only about 1 dB coming out.
    limiter.ratio.value = 16;
    limiter.attack.value = 0.003;
    limiter.release.value = 0.25;
    limiter.connect(this.context.destination);
    return limiter;
  }

  private _gain(value: number, into: AudioNode): GainNode {
    const gain = this.context.createGain();
    gain.gain.value = value;
    gain.connect(into);
    return gain;
  }

  private _lowpass(frequency: number, q: number, into: AudioNode): BiquadFilterNode {
    const filter = this.context.createBiquadFilter();
    filter.type = 'lowpass';
    filter.frequency.value = frequency;
    filter.Q.value = q;
    filter.connect(into);
    return filter;
  }

  /** The reel is a little to the right, where the browser can put it there. */
  private _rodSide(): AudioNode {
    if (!this.context.createStereoPanner) return this.above;
    const side = this.context.createStereoPanner();
    side.pan.value = 0.25;
    side.connect(this.above);
    return side;
  }
}
