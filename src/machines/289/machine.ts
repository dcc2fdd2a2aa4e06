import type { Spin } from '../../machine/answer.ts';
import { freeSpins, seriesWin } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { minigameIdIn } from '../../machine/wire/records.ts';
import { emeraldRoad } from './emerald-road.ts';

/** Each trail is a kind of free spins: the longer ones pay less. */
export const trails = [
  { spins: 15, multiplier: 1 },
  { spins: 8, multiplier: 2 },
  { spins: 5, multiplier: 3 },
] as const;

/** Servers call it a mini game, or a kind of free spins. */
const trailOf = (spin: Spin) => [minigameIdIn(spin), spin.freeSpins.mode].find((trail) => trail > 0 && trail in trails) ?? 0;

/** A walk through the forest: three foxes lead to a trail of free spins, and emeralds to the treasure at the end of the road. */
export const m289 = machine(289, {
  features: {
    freeSpins: freeSpins({
      count: 3,
      chosenIn: 'trail',
      modes: [...trails.keys()],
      multiplier: (trail) => trails[trail]!.multiplier,
      endWin: seriesWin,
      endTexts: (spin) => ({ minigame: { state: `trail_${trailOf(spin)}` }, txt_freeSpins: spin.freeSpins.total }),
    }),
    trail: pickBonus({ name: 'trail', open: true, asPrize: true, prizes: trails.map(({ spins }, mode) => ({ freeSpins: spins, mode })) }),
    emeraldRoad,
    megaWin: megaWin(),
  },
});
