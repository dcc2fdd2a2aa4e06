import { forever, type Look, type Step, to } from '../../../src/engine/scenes/source.ts';

/** For a node that plays this from the start. */
export const playing = (go: Step): Look => ({ state: 'go', states: { go } });

/** So many units to the right of its place, then as many to the left. */
export const slide = (way: number): Look => playing(forever(to({ x: [-way, way] }, 1600, 'linear'), to({ x: -way }, 1600, 'linear')));

export const turn = (ms: number): Look => playing(forever(to({ angle: [0, 360] }, ms, 'linear')));
