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

export const betOffers = ({ pools }: Pick<Jackpot, 'pools'>, totalBets: readonly number[], totalBet: number): BetOffer[] => {
  const highest = Math.max(...pools.map(({ betFrom }) => betFrom).filter((betFrom) => betFrom <= totalBet));
  return pools.map((pool) => {
    const bet = totalBets.find((each) => each >= pool.betFrom);
    return { id: pool.type, pool, bet: bet ?? pool.betFrom, isLocked: bet === undefined, isChosen: pool.betFrom === highest };
  });
};
