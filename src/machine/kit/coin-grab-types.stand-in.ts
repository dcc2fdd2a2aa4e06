import { kept } from '../stand-in/kept.ts';
import type { Deal, Rules } from '../stand-in/rules.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import type { CoinGrabType, CoinGrabTypes } from './coin-grab-types.ts';
import { type KindsOfCoins, playOnBoards, tellCoinsByIcon } from './coin-grab.stand-in.ts';

interface Options {
  readonly types: CoinGrabTypes;
  readonly kinds: KindsOfCoins;
  /** So many coins start it. */
  readonly needs: number;
  readonly chanceOfSuper?: number;
}

/** For a feature that is listed after the coin grab: it draws how many boards play, and their icons tell what coins are. */
export function boardsOfType({ types, kinds, needs, chanceOfSuper = 0.25 }: Options): Rules {
  const grab = kept('coin grab type', () => ({ type: 'NONE' as CoinGrabType }));
  const ordered = new WeakMap<ServerSpin, CoinGrabType>();
  const onBoards =
    (type: CoinGrabType): Deal =>
    (spin) => {
      ordered.set(spin, type);
      for (const cell of spin.random.sample(spin.cells, needs)) spin.set(cell, Number(Object.keys(kinds.bets)[0]));
    };
  return {
    always: (spin) => {
      const mine = grab(spin);
      if (spin.kind === 'bonus') return;
      if (spin.kind !== 'respin') {
        const drawn = spin.random.chance(chanceOfSuper) ? 'SUPER_MULTI_COIN_GRAB' : 'MULTI_COIN_GRAB';
        mine.type = spin.state.respins.left > 0 ? (ordered.get(spin) ?? drawn) : 'NONE';
        if (mine.type !== 'NONE') playOnBoards(spin, types.fieldsOfType(mine.type));
      }
      tellCoinsByIcon(spin, kinds);
    },
    tell: (spin) => {
      const { type } = grab(spin);
      if (type !== 'NONE')
        spin.states.push({ featureType: 'FEATURE_MODE', featureId: 0, values: { [types.respinMode]: types.modeOf[type] } });
    },
    deals: { multiCoinGrab: onBoards('MULTI_COIN_GRAB'), superMultiCoinGrab: onBoards('SUPER_MULTI_COIN_GRAB') },
  };
}
