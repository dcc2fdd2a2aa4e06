import { gameRoute } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { modes, mysteryMode, scatter, series, type Series } from './modes.ts';
import { selection } from './selection.ts';

const neededScatters = 3;
const chanceOfMultiplier = 0.5; // of the free spins that win

const games = kept('selection', () => ({ isOffered: false, stored: 0, chosen: undefined as Series | undefined }));

const offered = modes.map((itemId) => {
  const { freeSpins = 0, multipliers: [first, second, third] = [0, 0, 0] } = series[itemId] ?? {};
  return { itemId, freeSpinsCount: freeSpins, multipliers: { first, second, third } };
});

export const serverRules: ServerRules = {
  features: {
    freeSpinSelection: {
      always: (spin) => {
        const mine = games(spin);
        if (spin.kind === 'spin') Object.assign(mine, { isOffered: false, stored: 0, chosen: undefined });
        if (spin.kind !== 'freeSpin') return;
        const found = spin.gathered(scatter, neededScatters);
        if (found.length > 0) {
          mine.stored++;
          spin.mark('DelayedMiniGameTrigger', found);
        }
        if (spin.state.freeSpins.left > 0 || mine.stored === 0) return;
        mine.stored--;
        spin.give({ bonus: selection });
      },
      tell: (spin) => {
        const { stored, chosen, isOffered } = games(spin);
        spin.own['delayedWinsState'] = { miniGameCount: stored };
        if (isOffered) spin.own['startMiniGame'] = { items: offered };
        if (chosen) spin.own['availableMultipliers'] = { multipliers: chosen.multipliers };
      },
      routes: {
        [gameRoute(selection)]: (spin) => {
          const mine = games(spin);
          mine.isOffered = !mine.isOffered;
          if (mine.isOffered) return spin.give({ bonus: selection });
          const mode = modes[spin.choice] ?? 0;
          mine.chosen =
            mode === mysteryMode
              ? { freeSpins: spin.random.pick(series)!.freeSpins, multipliers: spin.random.pick(series)!.multipliers }
              : series[mode]!;
          Object.assign(spin.state.freeSpins, { left: 0, total: 0 });
          spin.winFreeSpins(mine.chosen.freeSpins, mode);
        },
      },
      deals: { storedGame: (spin) => spin.put(scatter, neededScatters) },
    },
    // Free spins from elsewhere are chosen, too.
    freeSpins: { routes: { collectReward: (spin) => spin.give({ bonus: selection }) } },
    revealedMultiplier: {
      afterWins: (spin) => {
        const { chosen } = games(spin);
        if (spin.kind !== 'freeSpin' || !chosen || !spin.lines.length || !spin.random.chance(chanceOfMultiplier)) return;
        const applied = spin.random.pick(chosen.multipliers)!;
        if (applied === 1) return;
        spin.multiply(applied);
        spin.own['appliedMultiplierInfo'] = { applied };
      },
    },
  },
};
