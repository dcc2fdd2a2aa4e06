import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { widgets } from '../../framework/widgets/widget.ts';
import { answer } from '../../runtime/bus.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { fill } from '../../runtime/words.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { hours } from '../../stand-in/time.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { paymentStandIn } from '../../store/payments/stand-in.ts';
import { deliversNothing } from '../../store/testkit.ts';
import { heroGames } from '../hero-games/module.ts';
import { HeroGameServer } from '../hero-games/server.ts';
import { heroGamesStandIn } from '../hero-games/stand-in.ts';
import { Elevator, type StartElevator } from './api.ts';
import { heroOf } from './games.ts';
import { elevatorWidgetModule } from './module.ts';
import { ElevatorServer } from './server.ts';
import { castleRide } from './settings.ts';
import { elevatorStandIn, holdRide } from './stand-in.ts';
import { amountFormat } from './widget.ts';

test('beside a machine the lift rests for some hours, and then says once that it is ready', async () => {
  const server = new GameServer(elevatorStandIn, heroGamesStandIn);
  server.change((player) => (player.level = 20));
  const { gameId } = await server.ask(HeroGameServer.activate, { heroId: castleRide.heroId });
  const { session, leaveLobby, returnToLobby } = await startGame([heroGames, elevatorWidgetModule], server);
  const statuses = () => session.get(widgets).value.map(({ state }) => state.value.status);
  expect(statuses()).toEqual([]);
  leaveLobby();
  // The ride that has begun can be gone on with, although its hero rests.
  await expect.poll(statuses).toEqual([undefined]);
  await server.send({ http: 'POST', base: 'stage_data:bonus_game_service_path', path: 'elevators/{gameId}/collect', args: { gameId } });
  returnToLobby();
  leaveLobby();
  await expect.poll(statuses).toEqual([expect.stringMatching(/^0?[34]:\d\d/)]);
  server.skip(hours(4));
  await expect.poll(statuses).toEqual(['elevator_available']);

  const started: StartElevator[] = [];
  answer(Elevator, { start: async (_, asked) => started.push(asked) > 0 })(session);
  const [widget] = session.get(widgets).value;
  await widget!.open(widget!.owner);
  expect(started).toEqual([{ ...castleRide, activationSource: 'PANEL_WIDGET' }]);
});

test('a ride that was won shows the lift before the player has met its hero', async () => {
  const server = new GameServer(elevatorStandIn, heroGamesStandIn);
  server.change((player) => (player.level = 1));
  const { session, settle, leaveLobby } = await startGame([heroGames, elevatorWidgetModule], server);
  leaveLobby();
  await settle();
  const statuses = () => session.get(widgets).value.map(({ state }) => state.value.status);
  expect(statuses()).toEqual([]);
  server.change((player) => holdRide(player));
  session.publish(Elevator.won);
  await expect.poll(statuses).toEqual([undefined]);
});

test('while the hero rests, nobody sells a ride to a player who has won one', async () => {
  const server = new GameServer(elevatorStandIn, heroGamesStandIn);
  server.change((player) => (player.level = 20));
  const { gameId } = await server.ask(HeroGameServer.activate, { heroId: castleRide.heroId });
  await server.ask(ElevatorServer.collect, { gameId });
  const { session, leaveLobby } = await startGame([heroGames, elevatorWidgetModule], server);
  const started: StartElevator[] = [];
  answer(Elevator, { start: async (_, asked) => started.push(asked) > 0 })(session);
  leaveLobby();
  await expect.poll(() => session.get(widgets).value.length).toBe(1);
  server.change((player) => holdRide(player));
  const [widget] = session.get(widgets).value;
  await widget!.open(widget!.owner);
  expect(started).toHaveLength(1);
});

test('an offer not to wait is over when the lift has rested', async () => {
  const server = new GameServer(elevatorStandIn, heroGamesStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => (player.level = 20));
  const { gameId } = await server.ask(HeroGameServer.activate, { heroId: castleRide.heroId });
  await server.ask(ElevatorServer.collect, { gameId });
  const { session, leaveLobby, tappable } = await startGame([heroGames, elevatorWidgetModule], server);
  leaveLobby();
  await expect.poll(() => session.get(widgets).value.length).toBe(1);
  const [widget] = session.get(widgets).value;
  const opened = widget!.open(widget!.owner);
  await expect.poll(tappable).toContain('Elevator/Widget/MSP/sceneBtn.object#buyBtn');
  server.skip(hours(4));
  await opened;
  expect(tappable()).toEqual([]);
});

test('a ride that is paid and on its way has no price any more', async () => {
  const server = new GameServer(elevatorStandIn, heroGamesStandIn, paymentPageStandIn, currencyStandIn, paymentStandIn);
  server.change((player) => {
    player.level = 20;
    grant(player, [item(SkuId.GEMS, 500)]);
  });
  const { gameId } = await server.ask(HeroGameServer.activate, { heroId: castleRide.heroId });
  await server.ask(ElevatorServer.collect, { gameId });
  deliversNothing(server);
  const { session, leaveLobby, tap, see, settle, tappable } = await startGame([heroGames, elevatorWidgetModule], server);
  leaveLobby();
  await expect.poll(() => session.get(widgets).value.length).toBe(1);
  const [widget] = session.get(widgets).value;
  const open = () => void widget!.open(widget!.owner);
  open();
  await tap('sceneBtn.object#buyBtn');
  await tap('scenePaymentResultPopup@.object#okBtn');
  await settle();
  open();
  await expect.poll(async () => (await see('noWaitTxt')).text).toBe('elevator_onItsWay');
  await expect.poll(tappable).toEqual(['Elevator/Widget/MSP/sceneCooldown@.object#closeBtn']);
});

test('an amount stands behind the picture of its currency, or alone', () => {
  expect([fill(amountFormat('<picture=ui/gem> '), ['40']), fill(amountFormat(), ['40'])]).toEqual(['<picture=ui/gem> 40', '40']);
});

test.each([
  { told: 'TOWER', gameType: 'TOWER' },
  { told: undefined, gameType: castleRide.gameType },
])('where the server calls the ride "$told", rides of the type $gameType are looked for', async ({ told, gameType }) => {
  const server = new GameServer(heroGamesStandIn);
  server.answer(HeroGameServer.infos.path, () => ({ games: [{ heroId: castleRide.heroId, gameType: told, activatable: true }] }));
  const { session } = await startGame([heroGames], server);
  expect(await heroOf(session)).toMatchObject({ gameType, playMode: '', activatable: true });
});
