import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

/** On which free spins are played: the further away, the fewer, and the more all lines pay. */
export const planets = [
  { mode: 1, freeSpins: 12, picture: '554/planet-1' },
  { mode: 2, freeSpins: 8, picture: '554/planet-2' },
  { mode: 3, freeSpins: 5, picture: '554/planet-3' },
] as const;
const multipliers: Readonly<Record<number, number>> = { 1: 2, 2: 3, 3: 5 };
export const multiplierOf = (mode: number): number => multipliers[mode] ?? 1;

export const indicator = 'icon_indicator';
const showIndicator = ({ freeSpins }: Spin) => set(indicator, `icon_${freeSpins.mode}`);

/** As long as free spins last, the player sees on which planet they are. */
export const modeIndicator = feature({
  play: { freeSpinsBegin: showIndicator, freeSpinsRestore: showIndicator, freeSpinsEnd: () => set(indicator, 'default') },
});
