import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { awaitedStops } from '../../machine/kit/sounds.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { range } from '../../runtime/numbers.ts';
import { closedLocker, coinIcons, jackpotIcons, lockerStripsRule, regularStripsRule } from './strips.ts';

const [columns, lines] = [4, 6];
/** All lockers of a column. */
const holderOf = (reel: number) => [`reels_holder_${reel}_engine_1`, range(lines).map((line) => reel * lines + line)] as const;
const [scatter, ...scatterIcons] = coinIcons;

/** Six padlocks open a wall of 24 lockers. */
export const m685 = machine(685, {
  fields: [
    { reels: columns, rows: 4, initialGameFieldIconId: 10 },
    {
      reels: columns,
      rows: lines,
      shape: [0.72, 1],
      independent: true,
      paysNothing: true,
      initialGameFieldIconId: closedLocker,
      iconHolders: Object.fromEntries(range(columns).map(holderOf)),
    },
  ],
  icons: { scatter },
  scatterIcons,
  pictures: {
    ...Object.fromEntries(coinIcons.map((icon) => [icon, 'coin'])),
    ...picturesByKind(jackpotIcons),
    [closedLocker]: '685-locker',
  },
  strips: [regularStripsRule, lockerStripsRule(columns * lines)],
  marks: { values: captions({ icons: coinIcons, value: () => undefined }) },
  anticipation: [{ icons: coinIcons, needs: 6, field: 0, possibleIconsAmountPerReels: [4, 4, 4, 4] }],
  anticipators: { 0: { dims: true } },
  sounds: awaitedStops(['685/bolt'], { reels: columns }),
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    coinGrab: coinGrab({ icon: coinIcons, field: 1, blank: closedLocker, jackpots: usualTiers }),
    lockers: {},
    megaWin: megaWin(),
  },
});
