import { buy } from '../../machine/kit/buy.ts';
import { cashIcons } from '../../machine/kit/cash-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { wildReels } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { snowFight } from './character.ts';
import {
  breaksIce,
  fadedCoin,
  faderToRegularIcons,
  freeCoin,
  freezedCoinIcons,
  frozenCoin,
  middleReelIndex,
  snowdriftAnticipation,
  wild,
} from './snowdrift.ts';

/** Somebody has frozen all coins, and only a wild in the middle can free them. */
export const m600 = machine(
  600,
  {
    pictures: { [frozenCoin]: 'frozen-coin', [freeCoin]: 'coin' },
    dimmed: { [fadedCoin]: frozenCoin },
    strips: [swapped(faderToRegularIcons)],
    marks: { freeCoins: captions({ icons: [freeCoin, fadedCoin] }) },
    anticipation: [
      { icons: [1], needs: 3, priority: 1 },
      { icons: [wild], needs: 1, from: 0, when: snowdriftAnticipation },
    ],
    specialIconsWithSound: Object.fromEntries(freezedCoinIcons.map((icon) => [icon, 'frozen_coin'])),
    sounds: { frozen_coin: '600/clink' },
    features: {
      frozen: { takes: [freeCoin, fadedCoin] },
      snowFight,
      igloo: wildReels({ reels: [middleReelIndex] }), // before the coins, which its wilds free, too
      coinsUnlock: cashIcons({ icon: frozenCoin, opens: breaksIce, jackpots: usualTiers, payback: 0.9 }),
      jackpots: jackpots(usualTiers, { fallsByLuck: false }), // after the coins, which tell their own
      freeSpins: freeSpins({ count: 8 }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 44, deal: 'freeSpins' }),
);
