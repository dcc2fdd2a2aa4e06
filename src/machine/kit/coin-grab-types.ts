import { range } from '../../runtime/numbers.ts';
import { cellOf, type Spin } from '../answer.ts';
import type { FieldRule } from '../machine.ts';
import { grabGoesOn, inGrab } from './coin-grab-model.ts';
import { coinsOf } from './coins.ts';

export type CoinGrabType = 'NONE' | 'MULTI_COIN_GRAB' | 'SUPER_MULTI_COIN_GRAB';

interface Modes {
  /** The respin modes of a coin grab on some boards, and those of one on more of them. */
  readonly multiCoinGrabRespin: readonly number[];
  readonly superMultiCoinGrabRespin: readonly number[];
  /** So many boards play in them, from field 1 on. */
  readonly boards: Readonly<Record<Exclude<CoinGrabType, 'NONE'>, number>>;
  /** Of the value that tells the mode, in the state "FEATURE_MODE". */
  readonly respinMode?: string;
}

/** Coins that start respins move up to several boards. The respin mode that the answer carries says to how many. */
export function coinGrabTypes({ multiCoinGrabRespin, superMultiCoinGrabRespin, boards, respinMode = 'respinMode' }: Modes) {
  /** Of the first state that names one. Under another name, it is the only value there. */
  const getRespinMode = ({ states }: Pick<Spin, 'states'>): number | undefined => {
    const modes = states.filter(({ featureType }) => featureType === 'FEATURE_MODE').map(({ values }) => values);
    const told = modes.find((values) => respinMode in values) ?? modes.find((values) => Object.keys(values).length === 1);
    return told && Math.trunc(Number(told[respinMode] ?? Object.values(told)[0]));
  };
  const typeOfMode = (mode: number | undefined): CoinGrabType => {
    if (mode === undefined) return 'NONE';
    return multiCoinGrabRespin.includes(mode)
      ? 'MULTI_COIN_GRAB'
      : superMultiCoinGrabRespin.includes(mode)
        ? 'SUPER_MULTI_COIN_GRAB'
        : 'NONE';
  };
  const getCoinGrabType = (spin: Pick<Spin, 'states'>) => typeOfMode(getRespinMode(spin));
  const fieldsOfType = (type: CoinGrabType): readonly number[] => (type === 'NONE' ? [1] : range(boards[type]).map((board) => board + 1));
  const plays: FieldRule = ({ kind }, spin) => {
    const type = kind === 'respin' && spin ? getCoinGrabType(spin) : 'NONE';
    return type === 'NONE' ? undefined : fieldsOfType(type);
  };
  /** A converter, listed after the coins: in a mode that we don't know, those boards play on that hold the coins with which they began. */
  const heldBoards = (spin: Spin): Partial<Spin> => {
    if (getCoinGrabType(spin) !== 'NONE' || !inGrab(spin) || !grabGoesOn(spin)) return {};
    const held = new Set(coinsOf(spin).map(({ position }) => cellOf(position).field));
    const toSpin = spin.toSpin.filter((board) => held.has(board));
    return toSpin.length ? { toSpin } : {};
  };
  return {
    respinMode,
    heldBoards,
    modeOf: { MULTI_COIN_GRAB: multiCoinGrabRespin[0]!, SUPER_MULTI_COIN_GRAB: superMultiCoinGrabRespin[0]! },
    allBoards: fieldsOfType('SUPER_MULTI_COIN_GRAB'),
    getRespinMode,
    getCoinGrabType,
    fieldsOfType,
    plays,
    startSceneOf: (type: CoinGrabType): string =>
      `slot/coinGrab/popups/start_${type === 'SUPER_MULTI_COIN_GRAB' ? 'super_multi' : 'multi'}@.object`,
  };
}
export type CoinGrabTypes = ReturnType<typeof coinGrabTypes>;
