import { kept } from '../stand-in/kept.ts';
import type { Rules } from '../stand-in/rules.ts';
import { type HiddenSeries, mysteryChoiceRoute, type Settings } from './mystery-choice.ts';

const wanted = kept('mysteryChoice', () => ({ mode: undefined as number | undefined }));

export const mysteryChoice = ({ series }: Settings): Rules => ({
  // Each kind can be asked for. The scatters that lead to the pick are the free spins' own.
  deals: Object.fromEntries(
    series.map(({ mode }) => [
      `choice_${mode}`,
      (spin) => {
        wanted(spin).mode = mode;
        spin.rulebook.deals['freeSpins']!(spin);
      },
    ]),
  ),
  routes: {
    [mysteryChoiceRoute]: (spin) => {
      const mine = wanted(spin);
      const found = (series.find(({ mode }) => mode === mine.mode) ?? spin.random.pick(series)) as HiddenSeries;
      mine.mode = undefined;
      spin.winFreeSpins(found.freeSpins, found.mode);
      // This game writes its numbers as texts, and says the mode nowhere else.
      Object.assign(spin.own, {
        freespins: { totalFreeSpinAmount: String(spin.state.freeSpins.total) },
        freeSpinMode: undefined,
        mysteryChoiceMiniGame: { items: [{ rewards: { freeSpinMode: String(found.mode) } }] },
      });
    },
  },
});
