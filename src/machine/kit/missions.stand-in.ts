import { kept } from '../stand-in/kept.ts';
import type { Rules } from '../stand-in/rules.ts';
import { link } from '../wire/config-triggers.ts';
import type { Settings } from './missions.ts';
import { tellOffered } from './offered.stand-in.ts';

const collected = kept('mission', () => ({ count: 0 }));

/** For the two features of `missionsOf`. */
export function missionRules({ icon, missions }: Settings): { readonly choice: Rules; readonly mission: Rules } {
  const modes = Object.keys(missions).map(Number);
  const configTriggers = modes.flatMap((mode) => [
    link('PROGRESSIVE_FEATURE', mode, 'CHECKPOINT', mode),
    link('CHECKPOINT', mode, 'MULTIPLIER', mode, missions[mode]!.prize),
  ]);
  const offered = modes.map((mode) => ({ freeSpins: missions[mode]!.spins }));
  return {
    choice: {
      tell: (spin) => {
        spin.own['configTriggers'] = configTriggers;
        tellOffered('missions', offered)(spin);
      },
      routes: {
        'miniGame/missions': (spin) => {
          const mode = modes[spin.choice] ?? modes[0]!;
          collected(spin).count = 0;
          spin.winFreeSpins(missions[mode]!.spins, mode);
        },
      },
    },
    mission: {
      icons: { [icon]: 0.035 },
      always: (spin) => {
        const { mode } = spin.state.freeSpins;
        const wanted = missions[mode];
        if (spin.kind !== 'freeSpin' || !wanted) return;
        const mine = collected(spin);
        const before = mine.count;
        mine.count = Math.min(before + spin.find(icon).length, wanted.icons);
        if (before === wanted.icons || mine.count < wanted.icons) return;
        spin.pay(wanted.prize);
        spin.finishProgressive(mode, wanted.icons);
      },
      tell: (spin) => {
        for (const mode of modes)
          spin.progressive(mode, {
            PROGRESS: mode === spin.state.freeSpins.mode ? collected(spin).count : 0,
            PROGRESS_SIZE: missions[mode]!.icons,
          });
      },
      deals: {
        missionIcons: (spin) => {
          if (spin.kind === 'spin') return spin.rulebook.deals['freeSpins']!(spin);
          for (const reel of [0, 1, 2, 3]) spin.grid[reel]![2] = icon;
        },
      },
    },
  };
}
