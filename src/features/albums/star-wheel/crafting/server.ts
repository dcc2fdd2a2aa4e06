import { int, list, maybe, must, num, type Of, oneOf, wholeNumber } from '../../../../runtime/record.ts';
import { server } from '../../../../runtime/server.ts';
import { type CardGame, gameRequests } from '../card-game.ts';

export const craftingWedgeTypes = [
  'COINS',
  'COINS_AND_CARD',
  'COINS_AND_CHOOSE_PACKAGE',
  'COINS_AND_GOLDEN_CARD',
  'COINS_AND_WILD_CARD',
] as const;
export type CraftingWedgeType = (typeof craftingWedgeTypes)[number];

const PaidWheel = {
  id: int,
  /** In the order of the sectors. */
  wedges: list({ type: oneOf(...craftingWedgeTypes), coins: num }),
  /** Where it stops. */
  wonIndex: wholeNumber,
  /** The wedge's coins, and what a finished album adds to them. Some servers leave the sum to us. */
  totalReward: maybe(num),
  finishedAlbumBenefitPercent: num,
};
export type PaidWheel = Of<typeof PaidWheel>;

const Bet = {
  collectionId: int,
  wheelId: must(int),
  /** Copies that the player gives up; one of each card stays theirs. */
  cards: list({ albumId: must(int), id: must(int), count: must(int) }),
};

export const CraftingGameServer = server('stage_data:collectibles_service_path', gameRequests('crafting/game', Bet, PaidWheel));

export interface CraftingGame {
  readonly gameId: string;
  readonly collectionId: number;
  readonly wheels: PaidWheel[];
}
export const craftingGame: CardGame<Of<typeof Bet>, CraftingGame> = { name: 'CRAFTING', server: CraftingGameServer };
