import type { Jackpot, JackpotPool } from '../../../../machine/progressive-jackpot/api.ts';

/** The bet with which the player begins to play for a pool. */
export interface BetOffer {
  readonly id: JackpotPool['type'];
  readonly pool: JackpotPool;
  readonly bet: number;
  /** The player cannot bet as much yet. */
  readonly isLocked: boolean;
  /** It is the bet of the moment. */
  readonly isChosen: boolean;
}

export const betOffers = ({ pools }: Pick<Jackpot, 'pools'>, totalBets: readonly number[], totalBet: number): BetOffer[] =>
  pools.map((pool, i) => {
    const bet = totalBets.find((each) => each >= pool.betFrom);
    const next = pools[i + 1]?.betFrom ?? Infinity;
    const isChosen = totalBet >= pool.betFrom && totalBet < next;
    return { id: pool.type, pool, bet: bet ?? pool.betFrom, isLocked: bet === undefined, isChosen };
  });
