import { buy } from '../../machine/kit/buy.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mysteryIcons } from '../../machine/kit/mystery-icons.ts';
import { jackpotIcons } from '../../machine/kit/stops.ts';
import { wildReels } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { gemChest } from './gems.ts';
import { sundialShow } from './sundial.ts';
import { tip } from './tip.ts';

const [scatter, urn] = [1, 15];
const scarabs = [12, 13] as const;
const scarabsOfJackpots = { mini: 21, minor: 22, major: 23, grand: 24 } as const;
const withJackpots = jackpotIcons(scarabsOfJackpots);

/** Symbols carry gems to a chest, and scarabs are collected for as many times as the sundial says. */
export const m670 = machine(
  670,
  buy({ name: 'buyFeature', bets: 30, deal: 'coinGrab', title: 'machine_scarab_hunt', symbol: 'blue-scarab' }),
  {
    pictures: {
      [scarabs[0]]: 'blue-scarab',
      [scarabs[1]]: 'green-scarab',
      [urn]: 'urn',
      ...picturesByKind(scarabsOfJackpots),
    },
    stops: [withJackpots],
    opening: [withJackpots],
    anticipation: [
      { icons: [scatter], needs: 3 },
      { icons: scarabs, needs: 6, when: ({ was }) => was !== 'respin', possibleIconsAmountPerReels: [3, 3, 3, 3, 3] },
    ],
    anticipators: { 0: { dims: true, highlights: [scatter] } },
    specialIconsWithSound: { [scarabs[0]]: 'scarab_stop', [scarabs[1]]: 'scarab_stop', [urn]: 'urn_stop' },
    sounds: { scarab_stop: '670/scarab', urn_stop: 'reel-stop-5' },
    features: {
      jackpots: jackpots(usualTiers, { fallsByLuck: false }),
      fullReelWild: wildReels({ reels: 1, during: ['freeSpin'] }),
      sundial: sundialShow,
      scarabs: coinGrab({ icon: scarabs, jackpots: usualTiers }),
      scarabIcons: { ...twinkle({ icons: [scatter] }), takes: Object.values(scarabsOfJackpots) },
      mysteryIcons: mysteryIcons({ icon: urn, hiddenMs: 360 }),
      gemChest,
      freeSpins: freeSpins(),
      tip,
      megaWin: megaWin(),
    },
  },
);
