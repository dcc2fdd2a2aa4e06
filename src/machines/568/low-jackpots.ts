import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';
import { flag } from '../../runtime/record.ts';

/** What each is worth in bets, by its type. While jackpots are low, each type is played for under a number of its own. */
export const tiers = { mini: 10, minor: 25, major: 100, grand: 500 };
export const lowTiers = [5, 12, 50, 200] as const;
export const names = Object.keys(tiers);
export const jackpotAmount = names.length;
const topType = jackpotAmount - 1;

const jackpotState = own('jackpotState', { isLowJackpot: flag });

/** The last sign of an id is its type. A low jackpot has the plate and the scene of the regular one. */
export function tierOf(id: string): string {
  const type = Number(id.at(-1));
  return names[type > topType ? type - jackpotAmount : type] ?? id;
}
/** The type under which a jackpot is kept at the moment. */
export const typeNow = (type: number, isLow: boolean): number => (isLow ? type + jackpotAmount : type);

/** Halves count away from zero. */
export const wholeCoins = (win: number): number => Math.sign(win) * Math.round(Math.abs(win));

export function shownAsRegular(spin: Spin): Partial<Spin> {
  const { isLowJackpot } = jackpotState(spin);
  const told = Object.entries(spin.jackpotMultipliers);
  const worthOf = (type: number) => told.find(([id]) => id.endsWith(`_${type}`))?.[1]; // each edition has a word of its own before it
  return {
    jackpots: spin.jackpots.map(({ id, win }) => ({ id: tierOf(id), win: wholeCoins(win) })),
    jackpotMultipliers: {
      ...spin.jackpotMultipliers, // which hold on until the server tells them again, low or not
      ...Object.fromEntries(
        names.flatMap((name, type) => {
          const worth = worthOf(typeNow(type, isLowJackpot));
          return worth === undefined ? [] : [[name, worth]];
        }),
      ),
    },
  };
}

/** The eagle tells whether it sits on a full nest. */
export const nest = feature({
  model: (spin) => set('jackpot_state', jackpotState(spin).isLowJackpot ? 'low' : 'regular'),
  play: { init: (state) => state, afterWinLines: (state) => state },
});
