import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { answer } from '../../runtime/bus.ts';
import { postProcess, skuOf, SkuId } from '../../store/rewards/api.ts';
import { heroGames } from '../hero-games/module.ts';
import { heroGamesStandIn } from '../hero-games/stand-in.ts';
import { Elevator, type StartElevator } from './api.ts';
import { elevatorAsSkuModule } from './module.ts';
import { ElevatorServer } from './server.ts';
import { castleRide } from './settings.ts';
import { elevatorStandIn, holdRide } from './stand-in.ts';

test('a ride that was won can be played at once, unless whoever sold it opens it, or it has been played', async () => {
  const server = new GameServer(elevatorStandIn, heroGamesStandIn);
  const { session, tap, settle, tappable } = await startGame([heroGames, elevatorAsSkuModule], server);
  const started: StartElevator[] = [];
  // push answers the new length, so this records the request and answers true in one go.
  answer(Elevator, { start: async (_, asked) => started.push(asked) > 0 })(session);
  const gameId = server.change((player) => holdRide(player));
  // With openImmediately false the offer isn't even started, though a ride is waiting.
  await postProcess(session, [skuOf(SkuId.ELEVATOR_GAME, { amount: 1, openImmediately: false })]);
  await settle();
  expect(tappable()).toEqual([]);
  await postProcess(session, [skuOf(SkuId.ELEVATOR_GAME, 1)]);
  await tap('playBtn');
  await expect.poll(() => started).toEqual([{ ...castleRide, activationSource: 'REWARD' }]);

  // Collects the ride around the very request that counts waiting rides, so that none is left to
  // offer.
  server.meanwhile(ElevatorServer.state.path, () => server.ask(ElevatorServer.collect, { gameId }));
  await postProcess(session, [skuOf(SkuId.ELEVATOR_GAME, 1)]);
  await settle();
  expect(tappable()).toEqual([]);
});
