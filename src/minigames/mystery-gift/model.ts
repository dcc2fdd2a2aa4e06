import { sum } from '../../runtime/numbers.ts';
import type { BoxOption } from './server.ts';

type MysteryGiftBoxType = 'NORMAL' | 'MULTIPLIER' | 'JACKPOT';
type MysteryGiftWinType = 'NORMAL' | 'MULTIPLIER' | 'JOKER' | 'JOKER_MULTIPLIER';

/** A multiplier counts more than a joker. */
export const boxType = ({ multiplier, isJoker }: BoxOption): MysteryGiftBoxType =>
  multiplier > 1 ? 'MULTIPLIER' : isJoker ? 'JACKPOT' : 'NORMAL';

/** With its multiplier, if it has one. */
export const amountIn = ({ baseAmount, multiplier }: BoxOption): number => baseAmount * Math.max(1, multiplier);

export function winType(options: readonly BoxOption[], picked: BoxOption): MysteryGiftWinType {
  const type = boxType(picked);
  if (type !== 'JACKPOT') return type;
  return options.some((option) => boxType(option) === 'MULTIPLIER') ? 'JOKER_MULTIPLIER' : 'JOKER';
}

/** A joker brings all three. */
export const winOf = (options: readonly BoxOption[], picked: BoxOption): number =>
  boxType(picked) === 'JACKPOT' ? sum(options.map(amountIn)) : amountIn(picked);

/** No other box would have brought more. */
export const isBigWin = (options: readonly BoxOption[], picked: BoxOption): boolean =>
  options.every((option) => winOf(options, option) <= winOf(options, picked));
