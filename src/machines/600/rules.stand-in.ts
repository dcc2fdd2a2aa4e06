import { keyOf } from '../../machine/answer.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { breaksIce, frozenCoin, middleReelIndex, wild } from './snowdrift.ts';

const rewindChance = 0.2; // where coins wait and no wild has come
const wildByRewind = 0.7;

const fight = kept('snow fight', () => ({ isRewindSure: false }));

function rewind(spin: ServerSpin, isSure: boolean): void {
  const reel = columnsIn(spin)
    .find(([cell]) => cell!.reel === middleReelIndex)!
    .map(keyOf);
  if (breaksIce(spin) || !reel.every((cell) => isPlain(spin, cell))) return;
  const wildAt = isSure || spin.random.chance(wildByRewind) ? spin.random.pick(reel) : undefined;
  for (const cell of reel) spin.change(cell, cell === wildAt ? wild : spin.random.pick(spin.rulebook.paying)!);
  spin.own['rewind'] = { isApplied: true };
}

export const serverRules: ServerRules = {
  features: {
    snowFight: {
      always: (spin) => {
        const mine = fight(spin);
        if (
          spin.kind === 'spin' &&
          spin.find(frozenCoin).length > 0 &&
          (mine.isRewindSure || (!spin.deal && spin.random.chance(rewindChance)))
        )
          rewind(spin, mine.isRewindSure);
        mine.isRewindSure = false;
      },
      deals: {
        smash: (spin) =>
          Object.entries({ P_0_0: frozenCoin, P_1_2: frozenCoin, P_4_1: frozenCoin, P_2_1: wild }).forEach(([cell, icon]) =>
            spin.set(cell, icon),
          ),
        rewind: (spin) => {
          fight(spin).isRewindSure = true;
          for (const cell of ['P_0_1', 'P_3_0']) spin.set(cell, frozenCoin);
        },
      },
    },
  },
};
