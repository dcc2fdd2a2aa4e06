import { expect, test } from 'vitest';
import { battleshipRules } from '../features/arena-games/battleship/stand-in.ts';
import { blastRules } from '../features/arena-games/blast/stand-in.ts';
import { doorsRules } from '../features/arena-games/doors/stand-in.ts';
import { FeatureGameServer } from '../features/arena-games/kit/server.ts';
import { arenaGamesStandIn } from '../features/arena-games/kit/stand-in.ts';
import { mapRules } from '../features/arena-games/map-board/stand-in.ts';
import { snakesV2Rules } from '../features/arena-games/snakes-v2/stand-in.ts';
import { snakesRules } from '../features/arena-games/snakes/stand-in.ts';
import { chaseStandIn } from '../features/events/chase/stand-in.ts';
import { partyStandIn } from '../features/events/party/stand-in.ts';
import { prizeCrazeStandIn } from '../features/progression/prize-craze/stand-in.ts';
import { playOf } from '../features/social/play-together/play-together.stand-in.ts';
import { playTogetherStandIn } from '../features/social/play-together/stand-in.ts';
import { GameServer } from '../framework/testkit.ts';
import { stateOf as hiddenObjectOf } from '../minigames/hidden-object/stand-in.ts';
import { clock } from '../runtime/clock.ts';
import { type Flag, segments } from '../runtime/server/flags.ts';
import { type PaymentPageType, SkuId } from '../runtime/server/kinds.ts';
import { coinsFor } from '../stand-in/economy.ts';
import { endOf, isRunning } from '../stand-in/flags.ts';
import { grant, item } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import { asPaid, deliver, ordersOn } from '../stand-in/sales.ts';
import { days } from '../stand-in/time.ts';

const { base, path } = FeatureGameServer.getWidgetInfo;
/** Only while the game runs. */
const tokensIn = (featureGameId: string) => (player: Player) =>
  (arenaGamesStandIn[`GET ${base}/${path}`]!(player, { featureGameId }) as { extraTokenAmount: number }).extraTokenAmount;

test.each<[event: Flag, skuId: string, count: (player: Player) => number]>([
  ['Tumblefold', SkuId.TUMBLEFOLD_BOOSTER, (player) => battleshipRules.stateOf(player).strikes],
  ['Tumblefold', SkuId.TUMBLEFOLD_TOKENS, tokensIn('TUMBLEFOLD')],
  ['BlastSeasonal', SkuId.BLAST_SUPER_BOOM_BOOSTER, (player) => blastRules.stateOf(player).SUPER_BOOM],
  ['MapCraze', SkuId.MAP_CRAZE_ENERGY, (player) => mapRules.stateOf(player).energy],
  ['SnakesV2', SkuId.BOARD_GAME_SHIELD, (player) => snakesV2Rules.stateOf(player).shieldCount],
  [segments.SNAKES_AND_LADDERS, SkuId.SNAKES_DICE, (player) => snakesRules.stateOf(player).regular],
  [segments.DOORS_GAME, SkuId.DOORS_EXTRA_TICKETS, (player) => doorsRules.stateOf(player).extra],
  ['PlayTogether', SkuId.PLAY_TOGETHER_TOKENS, (player) => playOf(player).extra],
  [segments.HIDDEN_OBJECT, SkuId.HIDDEN_OBJECT_HINTS, (player) => hiddenObjectOf(player).hints],
])('what was ordered for %s and comes in its pause is there in the next season, once, and until it is used', (event, skuId, count) => {
  const server = new GameServer(playTogetherStandIn);
  server.change((player) => (player.level = 60));
  const owned = () => server.change(count);
  const runs = () => server.change((player) => isRunning(player, event));
  const begins = () => {
    while (!runs()) server.skip(days(1));
    return owned();
  };
  const ends = () => server.skip(server.change((player) => endOf(player, event)) - clock.now());

  const usual = begins();
  ends();
  server.change((player) => grant(player, [item(skuId, 7)]));
  const inNext = begins();
  ends();
  expect([inNext, begins()]).toEqual([usual + 7, usual + 7]);
});

test.each<PaymentPageType>(['MEGA_PASS', 'PRIZE_CRAZE', 'X_HUNT_PASS'])(
  '%s is worth its money, also if that comes when its event is over',
  (page) => {
    const server = new GameServer(partyStandIn, prizeCrazeStandIn, chaseStandIn);
    server.change((player) => (player.level = 60));
    const onSale = () => server.change((player) => ordersOn(player, page))[0];
    while (!onSale()) server.skip(days(1));
    const order = onSale()!;
    while (onSale()) server.skip(days(1));
    const gained = server.change((player) => {
      const before = player.coins;
      deliver(player, asPaid(player, order));
      return (player.coins - before) / coinsFor(player, order.cost);
    });
    expect(gained).toBeGreaterThanOrEqual(1);
  },
);
