import { bringCoins, coinsHeld } from '../../machine/kit/coin-grab.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { cashIcons, jackpotIcons, litIcons, worths } from './cash-icons.ts';
import { m492 } from './machine.ts';

const iconFor = ({ bets, jackpot }: { readonly bets: number; readonly jackpot?: string }): number =>
  Number(Object.entries(jackpot ? jackpotIcons : worths).find(([, is]) => is === (jackpot ?? bets))?.[0]);

const porch = kept('porch', () => ({ lit: [] as string[], respins: 0 }));

const reels = [0, 1, 2, 3, 4];

export const serverRules: ServerRules = {
  opening: {
    cashIconReelInfos: reels.map((reelIndex) => ({
      reelIndex,
      icons: Object.entries(worths).map(([iconId, bets]) => ({ iconId: Number(iconId), multipliers: [bets] })),
    })),
  },
  icons: {
    ...Object.fromEntries(cashIcons.map((icon) => [icon, shareFor(6, m492) / cashIcons.length])),
    ...Object.fromEntries(Object.values(litIcons).map((icon) => [icon, 0])),
  },
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    flyingSweets: {
      always: (spin) => {
        if (spin.kind === 'bonus') return;
        const mine = porch(spin);
        if (spin.kind !== 'respin') Object.assign(mine, { lit: [], respins: 0 });
        for (const [cell, coin] of Object.entries(coinsHeld(spin))) {
          coin.icon = iconFor(coin);
          spin.set(cell, mine.lit.includes(cell) ? litIcons[coin.icon]! : coin.icon);
        }
        mine.lit = Object.keys(coinsHeld(spin));
        spin.values = []; // the icons tell it
        if (spin.kind !== 'respin') return;
        mine.respins++;
        if (!spin.state.respins.left) spin.trigger('RESPIN', 'FINISHED_RESPIN', [{ TOTAL: mine.respins }]);
      },
      deals: {
        jackpotPumpkins: (spin) => {
          bringCoins(spin, { P_1_1: { bets: 10, jackpot: 'mini' }, P_3_1: { bets: 25, jackpot: 'minor' } });
          for (const cell of ['P_0_0', 'P_2_0', 'P_2_2', 'P_4_1']) spin.set(cell, cashIcons[0]!);
        },
      },
    },
  },
};
