import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { cashIcons, cashIconsAnimation, jackpotIcons, litIcons, pumpkins, worths } from './cash-icons.ts';
import { flyingSweets, sweets } from './sweets.ts';

const pictureOf = (icon: number) => jackpotIcons[icon] ?? `pumpkin-${worths[icon]}`;

/** The kind of a pumpkin says what it is worth. Six of them start respins, and somebody lights them. */
export const m492 = machine(492, {
  pictures: {
    ...Object.fromEntries(
      cashIcons.flatMap((icon) => [
        [icon, pictureOf(icon)],
        [litIcons[icon], jackpotIcons[icon] ?? `${pictureOf(icon)}-lit`],
      ]),
    ),
    ...Object.fromEntries(sweets.map((icon, i) => [icon, ['lollipop', 'sweet'][i]!])),
  },
  marks: Object.fromEntries(
    Object.entries(worths).map(([icon, bets]) => [`worth_${bets}`, captions({ icons: [Number(icon)], fakes: [bets] })]),
  ),
  features: {
    cashIconsAnimation,
    pumpkins,
    flyingSweets,
    jackpots: jackpots(usualTiers, { fallsByLuck: false, key: 'pumpkinPorch' }),
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
