import { type BonusRules, playsBonusGame } from '../games.stand-in.ts';

interface RoundRules<G extends object> extends Omit<BonusRules<G>, 'tell'> {
  /** As the player finds the round, new or after a break. Its coins are so many bets. */
  restore(game: G, bet: number): object;
  /** After the last choice. */
  click(game: G, bet: number): object;
}

/** A round whose answers differ between a choice and a player who comes back. Whoever comes back after the end gets both. */
export const playsRound = <G extends object>({ restore, click, ...rules }: RoundRules<G>): BonusRules<G> =>
  playsBonusGame<G>({
    ...rules,
    tell: (game, bet, choice) =>
      choice === undefined ? { ...restore(game, bet), ...(rules.prize(game) && { last: click(game, bet) }) } : click(game, bet),
  });
