import { personalOffer } from '../../../offers/personal-offers/stand-in.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsAndGems, coinsWorthBets, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { type Offer, sells } from '../../../stand-in/sales.ts';
import { hours } from '../../../stand-in/time.ts';
import { type BoardRules, playsBoardGame } from '../board-games/stand-in.ts';

/** Rockets and worms of each galaxy, and on which stars something lies. */
const galaxies = [
  { jumps: { 6: 22, 20: 2, 25: 11 }, finds: [4, 9, 14, 19] },
  { jumps: { 3: 21, 14: 27, 20: 1, 24: 9, 26: 13 }, finds: [5, 12, 18, 23] },
  { jumps: { 5: 26, 12: 30, 23: 1, 28: 8, 32: 17 }, finds: [3, 9, 16, 22, 25] },
  { jumps: { 4: 25, 14: 31, 24: 2, 27: 7, 33: 18 }, finds: [8, 12, 17, 23, 29] },
  { jumps: { 9: 28, 16: 32, 23: 1, 26: 6, 30: 12, 34: 21 }, finds: [4, 10, 15, 20, 29] },
] as const;

const found = (player: Player, place: number): readonly Item[] =>
  place % 3 === 2 ? [item(SkuId.GEMS, 3)] : [coinsWorthBets(player, 1 + place * 0.5)];

const boards = galaxies.map(({ jumps, finds }, i): BoardRules => ({
  name: `galaxy-${i + 1}`,
  columns: 6,
  rows: i < 2 ? 5 : 6,
  jumps,
  prizes: (player) => Object.fromEntries(finds.map((cell, place) => [cell, found(player, place)])),
  reward: (player) => coinsAndGems(player, 15 + 8 * i, i % 2 === 1 ? 10 * i : 0),
}));

export const snakesV2Rules = playsBoardGame('SNAKES_AND_LADDERS', {
  flag: 'SnakesV2',
  assetId: 'snakes_v2',
  boards,
  challengeReward: (player) => coinsAndGems(player, 120, 60),
  dice: { first: 5, limit: 12, bets: 6 },
  items: { dice: SkuId.BOARD_GAME_DICE, MOVE_BOOST: SkuId.BOARD_GAME_MOVE_BOOST, PERSIST_SHIELD: SkuId.BOARD_GAME_SHIELD },
});

const event = 'SnakesV2';
const untilCompleted = (offer: Offer) => (player: Player) => (snakesV2Rules.isCompleted(player) ? [] : [offer]);
sells('SNL_MULTI_WHEEL', untilCompleted({ cost: 15, currency: 'GEMS', items: [item(SkuId.BOARD_GAME_MOVE_BOOST, 1)] }), { event });
sells('SNL_PERSISTENT_SHIELD', untilCompleted({ cost: 12, currency: 'GEMS', items: [item(SkuId.BOARD_GAME_SHIELD, 1)] }), { event });

const hasDice = (player: Player) => {
  const { regular, expiring } = snakesV2Rules.stateOf(player);
  return regular + expiring > 0;
};
/** The game asks for it after each login, too: whoever still has dice is left in peace. */
personalOffer({
  templateId: 'snl-dice',
  offerTypeId: 'RECHARGE',
  pageType: 'SNL_DICE',
  triggers: ['SNL_V2_OFFER'],
  lastsMs: hours(1),
  againAfterMs: hours(6),
  maxPurchaseCount: 1,
  event,
  suits: (player) => !hasDice(player) && !snakesV2Rules.isCompleted(player),
  options: untilCompleted({ cost: 4.99, items: [item(SkuId.BOARD_GAME_DICE, 10), item(SkuId.BOARD_GAME_SHIELD, 2)] }),
});

operators({ on: ['SnakesV2MultiWheel', 'SnakesV2Shield', 'SnakesV2AutoRoll'], assets: { snakes_v2: [] } });
