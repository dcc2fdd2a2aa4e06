import type { Random } from '../../../runtime/random.ts';
import type { Player } from '../../../stand-in/player.ts';
import { type BonusPrize, type BonusRules, playsBonusGame } from '../../games.stand-in.ts';

export interface ServerSector {
  /** Of all chances of the wheel together. */
  readonly chance: number;
  readonly prize: BonusPrize;
  /** As the client reads it; a function gets the bet. */
  readonly reward: object | ((bet: number) => object);
  readonly info?: object;
  /** What the service itself can't pay, such as another currency. */
  readonly gives?: (player: Player) => void;
}
export interface TurnedWheel {
  readonly turned: number[];
}

/** The server's side of a wheel that turns once. */
export const oneSpinRules = (types: readonly string[], sectors: readonly ServerSector[]): BonusRules<TurnedWheel> =>
  playsBonusGame<TurnedWheel>({
    types,
    begin: () => ({ turned: [] }),
    choices: () => [0],
    play({ turned }, _, random: Random, owner) {
      const sector = random.weighted(sectors.map(({ chance }, i) => [i, chance] as const));
      turned.push(sector);
      if (owner) sectors[sector]!.gives?.(owner.player);
    },
    prize: ({ turned: [sector] }) => (sector === undefined ? undefined : sectors[sector]!.prize),
    tell: ({ turned }, bet) => ({
      combinations: sectors.map(({ reward, info }, combinationId) => ({
        combinationId,
        complete: turned.includes(combinationId),
        info,
        rewards: [typeof reward === 'function' ? reward(bet) : reward],
      })),
      selectedItems: turned.map((itemId) => ({ itemId })),
      info: { seed: bet, roundId: turned.length },
    }),
  });
