import { cells, type Change, isBackInFreeSpins, own, type Spin } from '../../machine/answer.ts';
import { changes } from '../../machine/kit/wilds.ts';
import { flag, maybe } from '../../runtime/record.ts';

/** Coins in ice. Where nobody has freed them, they lie there faded. */
export const [wild, frozenCoin, freeCoin, fadedCoin] = [0, 12, 13, 14] as const;
export const freezedCoinIcons = [frozenCoin, fadedCoin] as const;
export const faderToRegularIcons = { [fadedCoin]: frozenCoin } as const;
/** The reel whose wild breaks the ice. */
export const middleReelIndex = 2;

type OnReels = Pick<Spin, 'fields' | 'playing'>;
const wildInMiddle = (spin: OnReels) => cells(spin, wild).filter(({ reel }) => reel === middleReelIndex);
export const breaksIce = (spin: OnReels): boolean => wildInMiddle(spin).length > 0;

const rewind = own('rewind', maybe({ isApplied: flag }));

/** The icons of the middle reel that came with its second turn. Servers need not say more than these. */
export const rewoundIcons = (spin: Spin): readonly Change[] =>
  rewind(spin)?.isApplied === false || spin.was === 'start'
    ? []
    : changes(spin).filter(({ by, position }) => by === 'iconReplacer' && position.reel === middleReelIndex);

/** By what the figures beside the reels go. */
export function spinModel(spin: Spin) {
  const isOver = spin.was !== 'start';
  const coins = cells(spin, frozenCoin);
  const hasRewind = rewoundIcons(spin).length > 0;
  return {
    coins,
    hasSmash: isOver && coins.length > 0 && breaksIce(spin),
    hasJackpot: spin.jackpots.length > 0,
    isFreeSpin: spin.was === 'freeSpin' || isBackInFreeSpins(spin),
    hasWin: isOver && spin.win > 0,
    hasRewind,
    hasRewindWild: hasRewind && rewoundIcons(spin).some(({ toIcon }) => toIcon === wild),
    hasWild: breaksIce(spin),
    wilds: wildInMiddle(spin),
  };
}
export type SpinModel = ReturnType<typeof spinModel>;

/** Two coins wait for the wild that frees them. */
export const snowdriftAnticipation = (spin: Spin, reel: number): boolean =>
  reel === middleReelIndex && spin.was === 'spin' && cells(spin, frozenCoin).filter((coin) => coin.reel < reel).length > 1;
