import type { Spin } from '../../machine/answer.ts';
import { indicator } from '../../machine/kit/jackpot-indication.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import { wait } from '../../runtime/steps.ts';

export const coin = 12;
export const tiers = { mini: 10, minor: 25, major: 100, grand: 1000 } as const;
/** By the server's numbers. */
export const tierNames = ['grand', 'major', 'minor', 'mini'] as const;
/** So many coins reach each of them; the grand one needs a coin in every cell. */
export const coinsFor = { mini: 9, minor: 11, major: 13, grand: 15 } as const;

/** The node that tells it during the respins. */
export const neededFor = (tier: keyof typeof coinsFor) => `coins_for_${tier}`;

const noJackpot = -1;
const told = (spin: Spin | undefined): number | undefined => {
  const state = spin?.states.find(({ featureType }) => featureType === 'DELAYED_PERSONAL_JACKPOT');
  return state && Math.trunc(Number(Object.values(state.values)[0]));
};

/** The jackpot that waits for the end of the respins, if this answer has brought another one. */
export function delayedJackpotIn(spin: Spin): { delayJackpotId: number; changeState: boolean } {
  const held = spin.changes.filter(({ by }) => by === 'previousStickyIcons').length;
  if (held > 0 && held === spin.reels.length * spin.reels[0]!.length) return { delayJackpotId: 0, changeState: true };
  const now = told(spin);
  const changeState = now !== undefined && now !== told(spin.before);
  return { delayJackpotId: changeState ? now : noJackpot, changeState };
}

const dark = tierNames.map((tier) => set(indicator(tier), 'hide'));
const goals = (state: 'show' | 'hide') => tierNames.map((tier) => set(neededFor(tier), state));

/** Light runs round the plate of the jackpot that has been reached, until the next one is or the respins are over. */
export const delayedJackpot = feature({
  model: delayedJackpotIn,
  play: {
    afterReelsStop: ({ delayJackpotId, changeState }) => {
      const tier = tierNames[delayJackpotId];
      return changeState && tier && [dark, set(indicator(tier), 'show'), play(`jackpot_${tier}`, 'fed'), wait(500)];
    },
    respinsBegin: () => goals('show'),
    respinsRestore: (_, { spin }) => {
      const tier = tierNames[told(spin) ?? noJackpot];
      return [goals('show'), tier && set(indicator(tier), 'show')];
    },
    respinsEnd: () => [dark, goals('hide')],
  },
});
