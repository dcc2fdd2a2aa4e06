import type { Texts } from '../../machine/screen.ts';

/** The wild reels of each layout. */
const layouts: Readonly<Record<number, readonly number[]>> = { 0: [1], 1: [2], 2: [3], 3: [4], 4: [1, 3], 5: [2, 4], 6: [1, 2, 3] };
const layoutsPerCount = 16;

/** A mode holds the layout, and above it on how many arrays of reels the free spins are played. */
export const modeOf = (layout: number, reelArrays: number): number => layoutsPerCount * reelArrays + layout;
export const wildReelsIn = (mode: number): readonly number[] => layouts[mode % layoutsPerCount] ?? [];
export const reelArraysIn = (mode: number): number => Math.trunc(mode / layoutsPerCount);

const mostReelArrays = 3;
export const modes: readonly number[] = Array.from({ length: mostReelArrays }, (_, i) =>
  Object.keys(layouts).map((layout) => modeOf(Number(layout), i + 1)),
).flat();

/** What the start scene tells of a mode. */
export const modeTexts = (mode: number): Texts => {
  const wildReels = wildReelsIn(mode).length;
  return {
    wild_reels_reel_txt: { state: wildReels > 1 ? 'wild_reels' : 'wild_reel' },
    wild_reels_txt: wildReels,
    reel_arrays_txt: reelArraysIn(mode),
    pitches_txt: { state: reelArraysIn(mode) > 1 ? 'pitches' : 'pitch' },
  };
};
