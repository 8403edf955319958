/*
 * Holds the colours and skin values of each model as plain constants, keyed by the model's name.
 * The interface fixes which numbers a look must give, and the table below fills them in for bony
 * fish, rays and the turtle alike. Nothing here computes or checks a value, so ranges and pairings
 * hold only as far as the entries keep them. Lengths and heights are shares rather than world
 * units, which lets one entry serve a fish of any size.
 */
import type { FishModel } from './FishModelId.ts';

/** How a model looks. Colours are sRGB. */
export interface FishLook {
  /** `edge`: margins of the fins; `fin` is also a ray's tail and a turtle's skin. */
  colors: Readonly<Record<'back' | 'flank' | 'belly' | 'fin' | 'edge', number>>;
  /**
   * One packed number, 0xRRGGBB, like the body colours: the red snapper's 0xc83020 is red 200,
   * green 48 and blue 32.
   */
  iris: number;
  /**
   * All these are plain numbers without units. An entry has to give each of them, even where a
   * model has no scales or lateral line, as there are no defaults; such models carry zeros.
   */
  skin: {
    /**
     * The table stays between 0.28, for tuna and tarpon, and 0.5 for the stingray, with the
     * silvery fish at the low end.
     */
    rough: number;
    /** Strength of the play of colours that silvery skin shows at grazing angles. */
    irid: number;
    /**
     * From 0 for grouper, rays and turtle to 0.8 for the tarpon. It is set apart from `irid`: the
     * tuna has the highest `irid`, 0.9, but a `metal` of only 0.55.
     */
    metal: number;
    /** Length of a scale; 0 has none. */
    scales: number;
    /**
     * Runs from 0 to 1, which the tarpon reaches. Entries whose `scales` is 0 also have 0 here, so
     * keep the two together when you take the scales off a model or give it some.
     */
    scaleVis: number;
    /** Height of the lateral line as a share of the body's, and how far it rises toward the head. */
    lateral: number;
    /**
     * Goes with `lateral`, which may be negative for a line below the middle, as the needlefish's
     * −0.7. An `arch` of 0 leaves the line without a rise; the jack has the strongest, 0.45.
     */
    arch: number;
  };
}

/**
 * The record type asks for exactly one entry per `FishModel`, so a new model does not compile
 * until it has a look here, and a misspelt name is refused. Readers get the entries themselves,
 * not copies: a number written through one of them would change that model's look for everybody.
 */
export const fishLooks: Readonly<Record<FishModel, FishLook>> = {
  silverside: {
    colors: { back: 0x6d8a7a, flank: 0xc4ccce, belly: 0xe6eaea, fin: 0xa8b4ae, edge: 0x98a4a0 },
    iris: 0xd8d8c0,
    skin: { rough: 0.3, irid: 0.8, metal: 0.65, scales: 0.02, scaleVis: 0.35, lateral: 0.05, arch: 0.1 },
  },
  chromis: {
    colors: { back: 0x173a78, flank: 0x2764b8, belly: 0x5588c4, fin: 0x2d62b0, edge: 0x0c1424 },
    iris: 0x4a6a98,
    skin: { rough: 0.4, irid: 0.15, metal: 0.15, scales: 0.028, scaleVis: 0.6, lateral: 0.55, arch: 0.15 },
  },
  grunt: {
    colors: { back: 0xa88a2c, flank: 0xdcbc3a, belly: 0xe6ddb0, fin: 0xd8ac30, edge: 0xc89a24 },
    iris: 0xc8a040,
    skin: { rough: 0.4, irid: 0.25, metal: 0.25, scales: 0.02, scaleVis: 0.5, lateral: 0.45, arch: 0.15 },
  },
  yellowtail: {
    colors: { back: 0x566a92, flank: 0x9ea6be, belly: 0xefe6e4, fin: 0xdcc676, edge: 0xe2c040 },
    iris: 0xd8a830,
    skin: { rough: 0.35, irid: 0.35, metal: 0.3, scales: 0.016, scaleVis: 0.45, lateral: 0.42, arch: 0.12 },
  },
  tang: {
    colors: { back: 0x12296c, flank: 0x2242a0, belly: 0x2a4aa8, fin: 0x243f96, edge: 0x6aa2dc },
    iris: 0x2a3a78,
    skin: { rough: 0.45, irid: 0.1, metal: 0.05, scales: 0, scaleVis: 0, lateral: 0.75, arch: 0.1 },
  },
  sergeant: {
    colors: { back: 0xc4ac3c, flank: 0xc6cabc, belly: 0xe6e6dc, fin: 0xaaaa98, edge: 0x8a8a80 },
    iris: 0xc0b060,
    skin: { rough: 0.4, irid: 0.1, metal: 0.15, scales: 0.026, scaleVis: 0.55, lateral: 0.6, arch: 0.15 },
  },
  wrasse: {
    colors: { back: 0xd4bc1e, flank: 0xe4cc3c, belly: 0xeeeed4, fin: 0xdcca96, edge: 0xc8b070 },
    iris: 0xd06a40,
    skin: { rough: 0.4, irid: 0.15, metal: 0.1, scales: 0.02, scaleVis: 0.35, lateral: 0.55, arch: 0.25 },
  },
  parrot: {
    colors: { back: 0x1d6a4c, flank: 0x2e9a7a, belly: 0x6cbc9c, fin: 0x3c9a7a, edge: 0xcc7a5a },
    iris: 0xd09030,
    skin: { rough: 0.4, irid: 0.1, metal: 0.05, scales: 0.034, scaleVis: 0.75, lateral: 0.55, arch: 0.3 },
  },
  angel: {
    colors: { back: 0x0e0e12, flank: 0x121216, belly: 0x16161a, fin: 0x0e0e12, edge: 0x2c2410 },
    iris: 0xd0a020,
    skin: { rough: 0.45, irid: 0.05, metal: 0.05, scales: 0.03, scaleVis: 0.9, lateral: 0.7, arch: 0.1 },
  },
  barracuda: {
    colors: { back: 0x36464c, flank: 0xb4bcc0, belly: 0xe6eaec, fin: 0x5a6464, edge: 0x2c3434 },
    iris: 0xb8c0b0,
    skin: { rough: 0.3, irid: 0.5, metal: 0.55, scales: 0.008, scaleVis: 0.25, lateral: 0.2, arch: 0.05 },
  },
  redSnapper: {
    colors: { back: 0xb83a3c, flank: 0xd86a6a, belly: 0xeeccc4, fin: 0xcc3c34, edge: 0xb82c24 },
    iris: 0xc83020,
    skin: { rough: 0.33, irid: 0.3, metal: 0.25, scales: 0.018, scaleVis: 0.7, lateral: 0.45, arch: 0.15 },
  },
  grouper: {
    colors: { back: 0x7a6248, flank: 0xb49c7c, belly: 0xd8ccb4, fin: 0x6e5a40, edge: 0x3c3024 },
    iris: 0x9a8a60,
    skin: { rough: 0.4, irid: 0.05, metal: 0, scales: 0.011, scaleVis: 0.4, lateral: 0.55, arch: 0.2 },
  },
  tuna: {
    colors: { back: 0x0e1628, flank: 0x66748a, belly: 0xd6dade, fin: 0x1e2630, edge: 0x161a22 },
    iris: 0xc0a040,
    skin: { rough: 0.28, irid: 0.9, metal: 0.55, scales: 0, scaleVis: 0, lateral: 0.3, arch: 0.2 },
  },
  mahi: {
    colors: { back: 0x125c6a, flank: 0xcdb52a, belly: 0xefe29a, fin: 0x2c5c9c, edge: 0x1c4c9c },
    iris: 0x8a8a50,
    skin: { rough: 0.3, irid: 0.6, metal: 0.25, scales: 0.007, scaleVis: 0.2, lateral: 0.25, arch: 0.25 },
  },
  mullet: {
    colors: { back: 0x485856, flank: 0xb4bcbe, belly: 0xe6eaea, fin: 0x848c8c, edge: 0x6c7474 },
    iris: 0xc8b890,
    skin: { rough: 0.33, irid: 0.5, metal: 0.55, scales: 0.024, scaleVis: 0.6, lateral: 0.3, arch: 0 },
  },
  needlefish: {
    colors: { back: 0x36766c, flank: 0xb4cccc, belly: 0xeef2f2, fin: 0x76968e, edge: 0x46666c },
    iris: 0xd0d8c8,
    skin: { rough: 0.3, irid: 0.6, metal: 0.55, scales: 0, scaleVis: 0, lateral: -0.7, arch: 0 },
  },
  jack: {
    colors: { back: 0x56768c, flank: 0xbcc8d0, belly: 0xe6ecee, fin: 0x86949c, edge: 0x3c444c },
    iris: 0xc8c0a0,
    skin: { rough: 0.3, irid: 0.7, metal: 0.5, scales: 0.008, scaleVis: 0.2, lateral: 0.35, arch: 0.45 },
  },
  tarpon: {
    colors: { back: 0x364c5c, flank: 0xd4dadc, belly: 0xeef0f2, fin: 0x86949c, edge: 0x4c565c },
    iris: 0xc0c0b0,
    skin: { rough: 0.28, irid: 0.3, metal: 0.8, scales: 0.05, scaleVis: 1, lateral: 0.05, arch: 0.05 },
  },
  stingray: {
    colors: { back: 0x6c604c, flank: 0x7a6c56, belly: 0xd8d6d0, fin: 0x4c4236, edge: 0x8a7c66 },
    iris: 0x606040,
    skin: { rough: 0.5, irid: 0, metal: 0, scales: 0, scaleVis: 0, lateral: 0, arch: 0 },
  },
  eagleRay: {
    colors: { back: 0x14181e, flank: 0x1c2028, belly: 0xe0e2e2, fin: 0x101418, edge: 0x2a2e36 },
    iris: 0x404040,
    skin: { rough: 0.35, irid: 0, metal: 0, scales: 0, scaleVis: 0, lateral: 0, arch: 0 },
  },
  turtle: {
    colors: { back: 0x3e3220, flank: 0x86683a, belly: 0xc8b884, fin: 0x4a4238, edge: 0x9a9280 },
    iris: 0x302010,
    skin: { rough: 0.45, irid: 0, metal: 0, scales: 0, scaleVis: 0, lateral: 0, arch: 0 },
  },
};
