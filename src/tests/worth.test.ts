import { expect, test } from 'vitest';
import { battleshipRules } from '../features/arena-games/battleship/stand-in.ts';
import { blastRules } from '../features/arena-games/blast/stand-in.ts';
import { doorsRules } from '../features/arena-games/doors/stand-in.ts';
import { enhancerStandIn } from '../features/arena-games/enhancer/stand-in.ts';
import { FeatureGameServer } from '../features/arena-games/kit/server.ts';
import { arenaGamesStandIn } from '../features/arena-games/kit/stand-in.ts';
import { mapRules } from '../features/arena-games/map-board/stand-in.ts';
import { RollerWinsServer } from '../features/arena-games/roller-wins/server.ts';
import { boardOf, rollerWinsStandIn } from '../features/arena-games/roller-wins/stand-in.ts';
import { tilesCount } from '../features/arena-games/roller-wins/theme.ts';
import { towersRules } from '../features/arena-games/towers/stand-in.ts';
import { heldGame, playWheelGame } from '../features/in-machine/jackpots/wheel-game/games.stand-in.ts';
import { jackpotAndWheelStandIn } from '../features/in-machine/jackpots/wheel-game/stand-in.ts';
import { matching } from '../features/social/matching/stand-in.ts';
import { playTogetherName } from '../features/social/play-together/api.ts';
import { miniGameFor, playOf, rewardsOf, rollFor } from '../features/social/play-together/play-together.stand-in.ts';
import { playTogetherStandIn } from '../features/social/play-together/stand-in.ts';
import { GameServer } from '../framework/testkit.ts';
import { PickGameServer } from '../minigames/pick-games/server.ts';
import { pickGamesStandIn } from '../minigames/pick-games/stand-in.ts';
import { offerTemplates } from '../offers/personal-offers/stand-in.ts';
import { clock } from '../runtime/clock.ts';
import { hours } from '../runtime/durations.ts';
import { rangeWithout, sum } from '../runtime/numbers.ts';
import type { Method } from '../runtime/server.ts';
import { type Flag, segments } from '../runtime/server/flags.ts';
import { type PaymentPageType, SkuId } from '../runtime/server/kinds.ts';
import { unlockLevelOf } from '../stand-in/calendar.ts';
import { coinsFor, economy, gemsPerDollar } from '../stand-in/economy.ts';
import { endOf, switchFor } from '../stand-in/flags.ts';
import { amountOf } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import { residentsFor } from '../stand-in/residents.ts';
import { deliver, type Order, ordersOn } from '../stand-in/sales.ts';
import type { StandIn } from '../stand-in/stand-in.ts';
import { repeatChance } from '../stand-in/testkit.ts';

const routeOf = (standIn: StandIn, { http, base, path }: Method<any, any>) => standIn[`${http} ${base}/${path}`]!;
const [widget, play] = [FeatureGameServer.getWidgetInfo, FeatureGameServer.play].map((method) => routeOf(arenaGamesStandIn, method));
const pick = routeOf(pickGamesStandIn, PickGameServer.pick);

/** Plays until nothing is left of what was bought, and of what that has brought. */
const plays = (featureGameId: string, next: (player: Player, hasTokens: boolean) => readonly unknown[] | undefined) => (player: Player) => {
  for (;;) {
    const { organicTokens, extraTokenAmount } = widget!(player, { featureGameId }) as any;
    const playArguments = next(player, organicTokens.amount + extraTokenAmount > 0);
    if (!playArguments) return;
    play!(player, { featureGameId, playArguments });
  }
};
const blast = plays('BLAST', (player, hasTokens) => {
  const { SUPER_BOOM, PICK_A_BOOM, cells, opened } = blastRules.stateOf(player);
  if (SUPER_BOOM > 0) return ['SUPER_BOOM', -1];
  if (PICK_A_BOOM > 0) return ['PICK_A_BOOM', -1];
  return hasTokens ? ['TOKEN', rangeWithout(cells.length, opened)[0]] : undefined;
});
/** As a good player does: at the most water, and rather where a boat has been hit. */
function aim(player: Player, reach: number): number {
  const { ships, shot } = battleshipRules.stateOf(player);
  const closed = rangeWithout(30, shot);
  const stepsTo = (from: number, to: number) => Math.abs((from % 6) - (to % 6)) + Math.abs(Math.floor(from / 6) - Math.floor(to / 6));
  const hits = ships
    .filter((boat) => boat.some((cell) => closed.includes(cell)))
    .flatMap((boat) => boat.filter((cell) => shot.includes(cell)));
  const hopeFor = (cell: number) => 1 + 3 * hits.filter((hit) => stepsTo(hit, cell) === 1).length;
  const hopes = closed.map((cell) => sum(closed.filter((other) => stepsTo(cell, other) <= reach).map(hopeFor)));
  return closed[hopes.indexOf(Math.max(...hopes))]!;
}
function doors(player: Player): void {
  for (let state = doorsRules.stateOf(player); state.free + state.extra > 0; state = doorsRules.stateOf(player))
    pick(player, { type: 'DOORS_GAME', pickGameId: 7, window: rangeWithout(8, Object.keys(state.opened).map(Number))[0] });
  while (heldGame(player, '')) playWheelGame(player, '');
}

const [challenge, throwDice, collect] = [RollerWinsServer.getChallenge, RollerWinsServer.play, RollerWinsServer.collect].map((method) =>
  routeOf(rollerWinsStandIn, method),
);
/** The first board is for sale when it is full. Later throws are paid for while the rink rests. */
function rink(player: Player): void {
  const board = boardOf(player);
  if (!board) return;
  if (!board.isPurchased) return void (board.filled = tilesCount);
  const { id: challengeId } = (challenge!(player, {}) as any).challenge;
  for (const step of [throwDice, collect]) step!(player, { challengeId });
}

/** With as many friends as there may be. */
function safes(player: Player): void {
  const friends = residentsFor(12, 'worth');
  matching().pairs = friends.map(({ id }) => ({ feature: playTogetherName, people: [player.id, id] }));
  for (const friend of friends) {
    const matchId = String(friend.id);
    const isActive = () => miniGameFor(player, matchId).match!.status === 'active';
    while (isActive() && playOf(player).organic + playOf(player).extra > 0) rollFor(player, matchId, 1);
    if (!isActive()) rewardsOf(player, matchId);
  }
}

const worthOf = (player: Player) => player.coins / coinsFor(player, 1) + amountOf(player, SkuId.GEMS) / gemsPerDollar;
/** Also of an offer that the player would first have to get. */
function orderOn(player: Player, pageType: PaymentPageType): Order {
  const [offer] = offerTemplates.find((template) => template.pageType === pageType)?.options(player) ?? ordersOn(player, pageType);
  return { optionId: 1, currency: 'MONEY', pageType, ...offer! };
}

test.each<[page: PaymentPageType, event: Flag, play: (player: Player) => void, times?: number]>([
  ['BLAST_PICK_A_BOOM', 'BlastSeasonal', blast],
  ['BLAST_SUPER_BOOM', 'BlastSeasonal', blast],
  [
    'TUMBLEFOLD_BOOSTER',
    'Tumblefold',
    plays('TUMBLEFOLD', (player, hasTokens) => {
      const isStrike = battleshipRules.stateOf(player).strikes > 0;
      return isStrike || hasTokens ? [isStrike ? 'AIR_STRIKE' : 'TOKEN', aim(player, isStrike ? 1 : 0)] : undefined;
    }),
  ],
  [
    'MAP_CRAZE_ENERGY',
    'MapCraze',
    plays('MAP_CRAZE', (player, hasTokens) => (mapRules.stateOf(player).energy > 0 ? ['Energy'] : hasTokens ? ['TOKEN'] : undefined)),
  ],
  [
    'TOWERS_TOKENS',
    'Towers',
    plays('TOWERS', (player, hasTokens) =>
      hasTokens ? [towersRules.stateOf(player).towers.findIndex(({ state }) => state === 'FREE')] : undefined,
    ),
  ],
  ['PICK_A_LOCK', segments.DOORS_GAME, doors],
  ['DOORS_TICKETS', segments.DOORS_GAME, doors],
  ['DOORS_PREMIUM_WHEEL', segments.DOORS_GAME, doors],
  ['ENHANCER_MINI_GAME', 'EnhancerMiniGame', () => {}],
  ['ROLLER_WINS_GAME', 'RollerWins', rink, 4000],
  ['PLAY_TOGETHER_TOKENS', 'PlayTogether', safes, 8],
])('%s is worth its price, and not many times as much', (page, event, playAll, times = 400) => {
  repeatChance();
  const opensAt = unlockLevelOf(event);
  // The store gives more with each level, and prizes only grow with the next bet. So they bring the most as the last one comes.
  const beforeNextBet = economy.bets.find(({ level }) => level > opensAt)!.level - 1;
  const ratios = [opensAt, beforeNextBet, economy.bets.at(-1)!.level].map((level) => {
    const server = new GameServer(enhancerStandIn, jackpotAndWheelStandIn, playTogetherStandIn);
    server.change((player) => {
      player.level = level;
      switchFor(player, { [event]: true });
    });
    // Friends have done half of their part by then, whatever day it is.
    if (event === 'PlayTogether') server.skip(server.change((player) => endOf(player, event)) - clock.now() + hours(36));
    return server.change((player) => {
      playAll(player); // what everybody begins with
      const before = worthOf(player);
      const order = orderOn(player, page);
      for (let i = 0; i < times; i++) {
        deliver(player, order);
        playAll(player);
      }
      return (worthOf(player) - before) / times / (order.currency === 'GEMS' ? order.cost / gemsPerDollar : order.cost);
    });
  });
  expect(Math.min(...ratios)).toBeGreaterThan(0.9);
  expect(Math.max(...ratios)).toBeLessThan(6);
});
