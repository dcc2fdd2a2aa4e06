import { kept } from '../stand-in/kept.ts';
import type { Rules } from '../stand-in/rules.ts';
import { medalNames, type Settings } from './medals.ts';

export const medalsOf = kept('medals', () => ({ bronze: 0, silver: 0, gold: 0 }));

export const medals = ({ wins }: Settings): Rules => ({
  ...(wins && {
    afterWins: (spin) => {
      const best = medalNames.findLast((medal) => spin.won >= wins[medal] * spin.state.bet);
      if (best) medalsOf(spin)[best]++;
    },
  }),
  tell: (spin) => void (spin.own['medals'] = { ...medalsOf(spin) }),
});
