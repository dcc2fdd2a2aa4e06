import { SkuId } from '../../../runtime/server/kinds.ts';
import type { BaccaratRecord } from './server.ts';

export interface BaccaratGameModel {
  readonly guid: string;
  readonly chipsAmount: number;
  readonly chipsValue: number;
  readonly totalWin: number;
  readonly state: string;
  /** Those that stand from the last round. */
  readonly bets: readonly string[];
  readonly round: number;
}

/** What the server says of a game; the rest stays. */
export const update = (model: BaccaratGameModel, { gameGuid, chipsAmount, chipsValue, gameState }: BaccaratRecord): BaccaratGameModel => ({
  ...model,
  guid: gameGuid,
  chipsAmount,
  chipsValue,
  state: gameState,
});

interface BaccaratConfig {
  /** With so many chips the game begins at once. */
  readonly maxChipsAmount: number;
  /** From so many on the player may rather wait for more. */
  readonly firstSpecialScore: number;
  /** By the chips that the player has: how many the house adds for those who wait. */
  readonly specialScores: ReadonlyMap<number, number>;
}

/** One edition of the table, by the reward that brings it. */
interface Variant {
  /** In the names of its scenes. */
  readonly key: string;
  readonly config: BaccaratConfig;
}
const usual: Variant = {
  key: '491',
  config: {
    maxChipsAmount: 8,
    firstSpecialScore: 4,
    specialScores: new Map([
      [4, 2],
      [5, 2],
    ]),
  },
};
const variants: ReadonlyMap<string, Variant> = new Map([[SkuId.BACCARAT, usual]]);
export const variantOf = (skuId: string): Variant => variants.get(skuId) ?? usual;

/** How many more chips a player gets who waits; 0 where there is nothing to ask. */
export function chipsForWaiting({ chipsAmount }: BaccaratGameModel, config: BaccaratConfig): number {
  if (chipsAmount === config.maxChipsAmount || chipsAmount < config.firstSpecialScore) return 0;
  return config.specialScores.get(chipsAmount) ?? 0;
}
