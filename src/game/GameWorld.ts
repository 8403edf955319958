import type { Camera, Vector3 } from 'three';
import type { BoatController } from '../boat/BoatController.ts';
import type { Input } from '../input/Input.ts';
import type { PlayerController } from '../player/PlayerController.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import type { FishFight } from './FishFight.ts';
import type { CatchRecord } from './GameState.ts';
import type { SpeciesKey } from './species.ts';
import type { VendorId } from './vendorTalk.ts';

// What the rules of the game ask of the world around them. Each of these is a small part of a component's own face.

export interface GameSounds {
  fishSplash(position: Vector3, strength: number): void;
  fishFlop(): void;
  lineSnap(): void;
  coin(): void;
  engineStop(): void;
}

export interface GameWorld {
  readonly settings: {
    timeOfDay: number;
    /** Hours a second; 0 while the clock stands still. */
    timeSpeed: number;
  };
  readonly camera: Camera;
  readonly input: Pick<Input, 'hit' | 'take' | 'down' | 'mouseDown' | 'rightDown' | 'enabled'>;
  readonly terrain: Pick<TerrainData, 'heightAt'>;
  readonly player: PlayerController;
  readonly boat?: Pick<
    BoatController,
    'driven' | 'hasFuel' | 'speed' | 'rpm' | 'throttle' | 'maxThrust' | 'pitchSpeed' | 'position' | 'reset'
  >;
  readonly sounds?: GameSounds | null;
  /** Somebody else holds the camera: the free camera, or photo mode. */
  isWatching(): boolean;
}

export type RodState =
  'stowed' | 'idle' | 'windup' | 'flick' | 'flying' | 'floating' | 'retrieving' | 'fighting' | 'landing';

/** The rod in the player's hands, with its line and bobber. */
export interface Rod {
  readonly state: RodState;
  readonly equipped: boolean;
  /** Seconds in this state. */
  readonly t: number;
  /** Of the cast that is being wound up, 0 to 1. */
  readonly power: number;
  readonly bobber: Vector3;
  /** Water under the bobber (m). */
  readonly depth: number;
  readonly lineOut: number;
  readonly lineInWater: boolean;
  /** How far the bobber is pulled under. */
  dip: number;
  onLand: ((surface: 'water' | 'ground') => void) | null;
  setGear(gear: { castM: number; reelSpeed: number }): void;
  equip(on: boolean): void;
  setState(state: RodState): void;
  startWindup(): boolean;
  release(): boolean;
  retrieve(): void;
  hook(): boolean;
  land(): void;
  endFight(): void;
  update(dt: number, options: { visible: boolean; fight: FishFight | null }): void;
}

/** Shows a landed fish at the end of the line. */
export interface LandedFish {
  readonly shown: SpeciesKey | null;
  show(species: SpeciesKey, kg: number, position: Vector3, yaw: number, dt: number): void;
  hide(): void;
}

/** Something one can use with E. */
export interface Reachable {
  readonly position: Vector3;
  inRange(point: Vector3): boolean;
}

export interface GameVendor extends Reachable {
  readonly id: VendorId;
  readonly name: string;
  /** Buys the catch, or sells gear. */
  readonly kind: 'buyer' | 'shop';
  readonly greeting: string;
  /** Said to those who have nothing to sell. */
  readonly idle: string;
  /** Where the trader looks for customers; 0 faces +z. */
  readonly yaw: number;
  talking: boolean;
  update(dt: number, target: Vector3 | null): void;
}

export interface GameCampfire extends Reachable {
  update(dt: number): void;
}

export type ForageKind = 'coconut' | 'shell' | 'coral' | 'driftwood';

export interface ForageItem {
  readonly kind: ForageKind;
  readonly position: Vector3;
  readonly energy: number;
  readonly value: number;
}

export interface BeachForage {
  readonly items: readonly ForageItem[];
  inRange(point: Vector3): ForageItem | null;
  take(item: ForageItem): unknown;
  respawn(): void;
}

/** The places of the game that one walks to. */
export interface GamePlaces {
  readonly vendors: readonly GameVendor[];
  readonly campfire: GameCampfire;
  readonly questBoard: Reachable;
  readonly forage: BeachForage;
}

export interface SonarReading {
  /** Metres of water under the boat. */
  readonly depth: number;
  /** How many fish like it there, 0 to 1. */
  readonly fish: number;
}

/** What the HUD shows of one frame. */
export interface HudFrameState {
  readonly fuel: { litres: number; tank: number } | null;
  readonly sonar: SonarReading | null;
  readonly fight: FishFight | null;
  readonly casting: boolean;
  readonly power: number;
  readonly bite: boolean;
  readonly aiming: boolean;
}

/** The game's part of the interface. */
export interface GameDisplay {
  readonly invOpen: boolean;
  readonly standOpen: boolean;
  readonly catchOpen: boolean;
  /** Whose stand was opened last. */
  readonly vendor?: GameVendor;
  toast(text: string, ms: number): void;
  toggleInventory(open?: boolean): void;
  openStand(vendor: GameVendor): void;
  closeStand(): void;
  showCatch(record: CatchRecord, ms: number): void;
  hideCatch(): void;
  update(frame: HudFrameState, dt: number): void;
}
