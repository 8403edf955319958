/*
 * Turns what the whale does into marks on the sea and, if a target is given, into spray. Each
 * update compares her state and counters with what was seen last and adds events to a short list.
 * Then it ages the list and writes it into the marks buffer of the ocean, which is shared by all
 * instances. Marks are made with or without spray.
 */
import { Vector3, type Vector3Like } from 'three';
import { MAX_MARKS, whaleMarks } from '../../ocean/whaleWater/whaleMarks.ts';
import { type SprayEmitOptions, SprayKind } from '../../shore/spray/SprayParticles.ts';
import type { WhaleSprayTarget } from './WhaleSpray.ts';

interface WhaleMarkEvent {
  readonly x: number;
  readonly z: number;
  /** Radius at first (m). */
  readonly r: number;
  /** Seconds so far, and until it has faded. */
  age: number;
  readonly life: number;
  /**
   * Foam is written with a positive amount and a slick with a negative one, so a single number
   * carries both kind and strength.
   */
  readonly kind: 'foam' | 'slick';
  /** Greatest strength, 0 to 1. */
  readonly peak: number;
}

/** What the sea knows of the whale. */
export interface MarkingWhale {
  readonly brain: {
    /** Height of the water near her. */
    readonly water: number;
    readonly position: Vector3Like;
    readonly state: string;
    /**
     * Running counts: only a change is noticed, so two leaps between updates would leave the marks
     * of one.
     */
    readonly breaches: number;
    readonly splashes: number;
    readonly flukeUp: number;
  };
  /** Her spine at rest, from the head to the tail. */
  readonly rest: readonly { readonly y: number }[];
  readonly zHead: number;
  readonly manifest: { readonly notchZ: number };
  /**
   * Called here with the same vector as `local` and `out`, so it must read its input before it
   * writes.
   */
  toWorld(local: Vector3, out: Vector3): Vector3;
}

/** Seconds between patches of thin foam while she lies at the surface, their strength, and their way behind her head. */
const WASH_PAUSE = 1.2;
const WASH = 0.5;
const MIDDLE = 5;
/**
 * Index into `rest` of the joint that gives the height at that place; the spine needs at least
 * nine joints.
 */
const MIDDLE_JOINT = 8;

const RUN_OFF: SprayEmitOptions = { spread: 1.2, jitter: 0.4, life: 1.4 };
const BURST: SprayEmitOptions = { spread: 2.4, jitter: 0.5, life: 2.8, sizeJitter: 0.8 };
const BURST_DROPS: SprayEmitOptions = { spread: 3, jitter: 0.4, life: 2.4 };
const BURST_MIST: SprayEmitOptions = { spread: 2.2, jitter: 0.6, life: 5 };

/**
 * Fills the slots that have no event. Its peak of 0 gives amount 0, and its life must not be 0,
 * because the age is divided by it.
 */
const NOTHING: WhaleMarkEvent = { kind: 'foam', x: 0, z: 0, r: 1, life: 1, peak: 0, age: 0 };

/**
 * Scratch vectors, good only until the next call sets them. `scaled` is apart from `velocity` so
 * that a burst can derive both drops and mist from the same throw.
 */
const point = new Vector3();
const from = new Vector3();
const velocity = new Vector3();
const scaled = new Vector3();

/** What the whale leaves on the sea: churned foam, the smooth print of her flukes, and spray. */
export class WhaleWater {
  /**
   * Oldest first, and never more than MAX_MARKS. The place in the list is the slot in the buffer.
   */
  private readonly _events: WhaleMarkEvent[] = [];
  private _breaches = 0;
  private _splashes = 0;
  /**
   * Runs down only while she washes at the surface; it starts at 0, so the first patch comes at
   * once.
   */
  private _foamTimer = 0;
  private _slickDone = false;

  update(whale: MarkingWhale, dt: number, spray?: WhaleSprayTarget) {
    const { brain, rest, zHead, manifest } = whale;
    // Depth of her middle, not of her back: with water at 1 and her middle at -0.2 it is 1.2 m,
    // and she makes foam.
    if (brain.state === 'surface' && brain.water - brain.position.y < 1.6) this._wash(whale, dt, spray);
    if (brain.breaches !== this._breaches) {
      this._breaches = brain.breaches;
      whale.toWorld(point.set(0, rest[2].y, zHead - 2), point);
      this._add('foam', point.x, point.z, 6, 14, 1);
      burst(spray, point, brain.water, 5, 7, 18);
    }
    if (brain.splashes !== this._splashes) {
      this._splashes = brain.splashes;
      whale.toWorld(point.set(0, rest[MIDDLE_JOINT].y, zHead - MIDDLE), point);
      this._add('foam', point.x, point.z, 11, 20, 1);
      this._add('foam', point.x + 3, point.z - 2, 7, 12, 0.9);
      burst(spray, point, brain.water, 9, 11, 26);
    }
    // One print for each stay at the surface: flukes that sink and rise again within it add none.
    // The foam added with it is gone after 7 s, the slick after 24.
    if (brain.flukeUp > 0.6 && !this._slickDone) {
      this._slickDone = true;
      whale.toWorld(point.set(0, rest[rest.length - 1].y, manifest.notchZ), point);
      this._add('slick', point.x, point.z, 6, 24, 1);
      this._add('foam', point.x, point.z, 3.5, 7, 0.7);
    }
    if (brain.state !== 'surface') this._slickDone = false;
    // Comes last, so that marks added above are aged by this step and show in the same update.
    this._writeMarks(dt);
  }

  /** Water breaks white along her back, and runs off it. */
  private _wash(whale: MarkingWhale, dt: number, spray: WhaleSprayTarget | undefined) {
    const { brain, rest, zHead } = whale;
    const { y } = rest[MIDDLE_JOINT];
    this._foamTimer -= dt;
    if (this._foamTimer <= 0) {
      this._foamTimer = WASH_PAUSE;
      whale.toWorld(point.set(0, y, zHead - MIDDLE), point);
      this._add('foam', point.x, point.z, 5.5, 16, WASH);
    }
    // About 30 throws a second whatever the frame rate: at 60 updates a second every other one
    // throws on average. From steps of 1/30 s on, each update throws once.
    if (!spray || Math.random() >= 30 * dt) return;
    const side = Math.random() < 0.5 ? -1 : 1;
    // Somewhere from 2 to 10 m behind her head, 1.6 m to the left or right.
    whale.toWorld(point.set(1.6 * side, y, zHead - 2 - 8 * Math.random()), point);
    point.y = brain.water + 0.05;
    velocity.set(1.5 * (Math.random() - 0.5), 1.6 + 1.6 * Math.random(), 1.5 * (Math.random() - 0.5));
    spray.emit(point, velocity, 14, 0.022, SprayKind.DROPLET, RUN_OFF);
  }

  private _add(kind: WhaleMarkEvent['kind'], x: number, z: number, r: number, life: number, peak: number) {
    // When the list is full the oldest mark gives way, even if it has not faded yet.
    if (this._events.length === MAX_MARKS) this._events.shift();
    this._events.push({ kind, x, z, r, life, peak, age: 0 });
  }

  /** Marks appear within a third of a second, widen, and fade. */
  private _writeMarks(dt: number) {
    const events = this._events;
    const marks = whaleMarks.fields.marks.value;
    for (let i = 0; i < MAX_MARKS; i++) {
      const event = events.at(i) ?? NOTHING;
      // NOTHING is one shared object and must keep its age of 0.
      if (event !== NOTHING) event.age += dt;
      const { x, z, r, age, life, kind, peak } = event;
      // A leap's foam, with peak 1 and life 14, is at full strength times 0.5 after 7 s, and its
      // radius has grown from 6 to 6 * 1.42 = 8.52 m.
      const amount = peak * Math.max(0, 1 - age / life) * Math.min(1, 3 * age);
      marks[4 * i] = x;
      marks[4 * i + 1] = z;
      marks[4 * i + 2] = r * (1 + (kind === 'foam' ? 0.06 : 0.02) * age);
      marks[4 * i + 3] = kind === 'foam' ? amount : -amount;
    }
    // Backwards, since a removal moves the later events down. An event leaves only after its
    // amount was written as 0.
    for (let i = events.length - 1; i >= 0; i--) if (events[i].age >= events[i].life) events.splice(i, 1);
  }
}

/** A crown of water round a point, thrown up at `speed` from within `radius`. */
function burst(
  spray: WhaleSprayTarget | undefined,
  { x, z }: Vector3Like,
  water: number,
  radius: number,
  speed: number,
  count: number,
) {
  if (!spray) return;
  for (let k = 0; k < 9; k++) {
    // Nine directions 40 degrees apart, each shifted by less than 29, so that they look uneven but
    // never change order.
    const angle = (2 * Math.PI * k) / 9 + 0.5 * Math.random();
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    from.x = x + cos * radius * (0.4 + 0.6 * Math.random());
    from.y = water + 0.2;
    from.z = z + sin * radius * (0.4 + 0.6 * Math.random());
    // Between 0.6 and 1.1 of `speed`: for the leap's 7 that is 4.2 to 7.7 upward.
    velocity.set(2.5 * cos, speed * (0.6 + 0.5 * Math.random()), 2.5 * sin);
    spray.emit(from, velocity, count, 0.3, SprayKind.SPRAY, BURST);
    spray.emit(
      from,
      scaled.copy(velocity).multiplyScalar(0.9),
      2 * count,
      0.025,
      SprayKind.DROPLET,
      BURST_DROPS,
    );
    // Mist rises from the first, fourth and seventh direction only.
    if (k % 3 > 0) continue;
    spray.emit(from, scaled.copy(velocity).multiplyScalar(0.5), count, 0.8, SprayKind.MIST, BURST_MIST);
  }
}
