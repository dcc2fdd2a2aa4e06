import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';
import { flag, maybe } from '../../runtime/record.ts';

/** What each is worth in bets, by its type. While jackpots are low, each type is played for under a number of its own. */
export const tiers = { mini: 10, minor: 25, major: 100, grand: 500 };
export const lowTiers = [5, 12, 50, 200] as const;
export const names = Object.keys(tiers);
export const jackpotAmount = names.length;
const topType = jackpotAmount - 1;

const told = own('jackpotState', maybe({ isLowJackpot: flag }));
/** It holds until the server tells another. */
const jackpotState = (spin: Spin) => told(spin) ?? told(spin.before) ?? { isLowJackpot: false };

/** The last sign of an id is its type. A low jackpot has the plate and the scene of the regular one. */
function tierOf(id: string): string {
  const type = Number(id.at(-1));
  return names[type > topType ? type - jackpotAmount : type] ?? id;
}
/** The type under which a jackpot is kept at the moment. */
export const typeNow = (type: number, isLow: boolean): number => (isLow ? type + jackpotAmount : type);

/** Halves count away from zero. */
const wholeCoins = (win: number): number => Math.sign(win) * Math.round(Math.abs(win));

export function shownAsRegular(spin: Spin): Partial<Spin> {
  const state = jackpotState(spin);
  const named = (byId: Spin['prizePools']) => ({
    ...byId, // which hold on until the server tells them again, low or not
    ...Object.fromEntries(
      names.flatMap((name, type) => {
        const id = Object.keys(byId).find((each) => each.endsWith(String(typeNow(type, state.isLowJackpot)))); // each edition has a word of its own before it
        return id === undefined ? [] : [[name, byId[id]!]];
      }),
    ),
  });
  return {
    part: { ...spin.part, jackpotState: state },
    jackpots: spin.jackpots.map(({ id, win }) => ({ id: tierOf(id), win: wholeCoins(win) })),
    jackpotMultipliers: named(spin.jackpotMultipliers),
    prizePools: named(spin.prizePools),
  };
}

/** The eagle tells whether it sits on a full nest. */
export const nest = feature({
  model: (spin) => set('jackpot_state', jackpotState(spin).isLowJackpot ? 'low' : 'regular'),
  play: { init: (state) => state, afterWinLines: (state) => state },
});
