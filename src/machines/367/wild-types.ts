import { both, inFreeSpin, not, type Spin } from '../../machine/answer.ts';
import { columnsIn, isPromotionEnabled } from '../../machine/kit/detectors.ts';
import { swap } from '../../machine/kit/stops.ts';
import { swapped } from '../../machine/kit/strips.ts';
import type { Recipe } from '../../machine/machine.ts';
import { betRangesIn } from '../../machine/wire/records.ts';
import { clamp } from '../../runtime/numbers.ts';

type Icons = Readonly<Record<number, number>>;

/** Symbols that may turn wild for a series, each with the icon that it then is. */
export const freeSpinWilds: Icons = { 3: 20, 4: 21, 6: 22 };
export const wildTypes = Object.keys(freeSpinWilds).map(Number);

/** A mode has one bit for each of them. */
export const convertIntToWildTypes = (mode: number): number[] => wildTypes.filter((_, bit) => (mode >> bit) & 1);
export const modes = Array.from({ length: 2 ** wildTypes.length - 1 }, (_, i) => i + 1);
export const wildsOfMode = (mode: number): Icons =>
  Object.fromEntries(convertIntToWildTypes(mode).map((icon) => [icon, freeSpinWilds[icon]!]));
const wildsOfSeries = ({ freeSpins }: Spin) => wildsOfMode(freeSpins.mode);

/** For the start scene: those of this series light up. */
export const wildTypesOf = ({ freeSpins: { mode } }: Spin) =>
  Object.fromEntries(wildTypes.map((icon) => [`wild_type_${icon}`, { state: convertIntToWildTypes(mode).includes(icon) ? 'on' : 'off' }]));

/** While the promotion runs, wilds are set with a stone: the higher the range of the bet, the dearer. */
export const promoWilds = [23, 24, 25];
export const selectedBetRange = (spin: Spin): number => {
  const reached = betRangesIn(spin).filter((from) => from <= spin.bet).length;
  return clamp(reached, 1, promoWilds.length) - 1;
};
const promoWild = (spin: Spin): Icons => ({ 0: promoWilds[selectedBetRange(spin)]! });

// Wilds never begin a win, so on the first reel all stays as it is.
const laterReels = { reels: [1, 2, 3, 4] };
const laterCells = {
  cells: (spin: Spin) =>
    columnsIn(spin)
      .flat()
      .filter(({ reel }) => reel > 0),
};
const inPromotion = both(isPromotionEnabled, not(inFreeSpin));

export const iconRules: Pick<Recipe, 'strips' | 'stops' | 'opening'> = {
  strips: [
    swapped(wildsOfSeries, { ...laterReels, when: ({ next }) => next === 'freeSpin' }),
    swapped(promoWild, { when: (spin) => isPromotionEnabled(spin) && spin.next === 'spin' }),
  ],
  stops: [swap(wildsOfSeries, { ...laterCells, when: inFreeSpin }), swap(promoWild, { when: inPromotion })],
  opening: [swap(promoWild, { when: inPromotion })],
};
