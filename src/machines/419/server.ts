import { kept } from '../../machine/server/kept.ts';
import type { Deal, ServerRules } from '../../machine/server/rules.ts';
import { missions, modes, progressiveByMode, sheet } from './missions.ts';

const collected = kept('sheets', () => ({ count: 0 }));

const choose: Deal = (spin) => {
  const mode = modes[spin.choice] ?? modes[0]!;
  collected(spin).count = 0;
  spin.winFreeSpins(missions[mode]!.spins, mode);
};

export const serverRules: ServerRules = {
  features: {
    missions: { routes: { 'miniGame/missions': choose } },
    mission: {
      icons: { [sheet]: 0.035 },
      always: (spin) => {
        const { mode } = spin.state.freeSpins;
        const wanted = missions[mode];
        if (spin.kind !== 'freeSpin' || !wanted) return;
        const mine = collected(spin);
        const before = mine.count;
        mine.count = Math.min(before + spin.find(sheet).length, wanted.sheets);
        if (before === wanted.sheets || mine.count < wanted.sheets) return;
        spin.pay(wanted.prize);
        spin.finishProgressive(progressiveByMode[mode]!, wanted.sheets);
      },
      tell: (spin) => {
        for (const mode of modes) {
          const { sheets, prize } = missions[mode]!;
          spin.progressive(progressiveByMode[mode]!, {
            PROGRESS: mode === spin.state.freeSpins.mode ? collected(spin).count : 0,
            PROGRESS_SIZE: sheets,
            PRIZE_POOL: prize * spin.state.bet,
          });
        }
      },
      deals: {
        sheets: (spin) => {
          if (spin.kind === 'spin') return spin.rulebook.deals['freeSpins']!(spin);
          for (const reel of [0, 1, 2, 3]) spin.grid[reel]![2] = sheet;
        },
      },
    },
  },
};
