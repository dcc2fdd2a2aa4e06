import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { answer } from '../../runtime/bus.ts';
import { postProcess, skuOf, SkuId } from '../../store/rewards/api.ts';
import { Elevator, type StartElevator } from './api.ts';
import { elevatorAsSkuModule } from './module.ts';
import { castleRide } from './settings.ts';

test('a ride that was won can be played at once, unless whoever sold it opens it', async () => {
  const { session, tap, settle, tappable } = await startGame([elevatorAsSkuModule], new GameServer());
  const started: StartElevator[] = [];
  answer(Elevator, { start: async (_, asked) => started.push(asked) > 0 })(session);
  await postProcess(session, [skuOf(SkuId.ELEVATOR_GAME, { amount: 1, openImmediately: false })]);
  await settle();
  expect(tappable()).toEqual([]);
  await postProcess(session, [skuOf(SkuId.ELEVATOR_GAME, 1)]);
  await tap('playBtn');
  await expect.poll(() => started).toEqual([{ ...castleRide, activationSource: 'REWARD' }]);
});
