/*
 * Hands boosters to a player on the test server and checks what reaches the session's state and
 * the lower bar. The first test lets time pass until one of two boosters has run out. The second
 * loses an answer of the server and expects the booster to show all the same.
 */
import { expect, test } from 'vitest';
import { startUp } from '../../../framework/start-up.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { bonusBoosters } from '../../../lobby/bottom-bar/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { hours } from '../../../stand-in/time.ts';
import { BoosterRewards } from '../../../store/rewards/api.ts';
import { Boosters, boosters } from './api.ts';
import { boostersModule } from './module.ts';
import { BoostersServer, GOLDEN_PIPVAULT_GROUP_ID } from './server.ts';
import { boostersStandIn } from './stand-in.ts';

test('boosters that have been handed out reach the lower bar, and go when they have run out', async () => {
  const server = new GameServer(boostersStandIn);
  const { session } = await startGame([boostersModule], server);
  // The group id alone makes this one golden; its item is the same as that of a plain one.
  const golden = item(SkuId.PIPVAULT, { durationSec: 7200, group_id: GOLDEN_PIPVAULT_GROUP_ID });
  await server.change((player) => grant(player, [item(SkuId.MEGA_BONANZA, { durationSec: 3600, multiplier: 2.5 }), golden]));
  // The grant changes the player on the server, and the refresh makes the session ask for it.
  await session.ask(BoosterRewards.refresh);
  expect(session.get(boosters).value).toMatchObject({ bonanza: { multiplier: 2.5 }, pipvault: { isGolden: true } });
  expect(session.get(bonusBoosters).value.bonanzaUntil).toBeGreaterThan(clock.now());

  // After an hour and a half the booster of 3600 seconds is over, while the one of 7200 seconds
  // has half an hour left.
  await server.skip(hours(1.5));
  expect(Object.keys(await session.ask(Boosters.getActiveBoosters))).toEqual(['pipvault']);
  expect(session.get(bonusBoosters).value.bonanzaUntil).toBeUndefined();
});

test('a booster shows although the answer at the login got lost', async () => {
  const server = new GameServer(boostersStandIn);
  server.change((player) => grant(player, [item(SkuId.MEGA_BONANZA, { durationSec: 3600, multiplier: 2.5 })]));
  // One call to this path fails, so the multiplier can only come with a later one.
  server.failOnce(BoostersServer.getBoosters.path);
  const { session } = await startGame([boostersModule], server);
  await startUp(session, boostersModule.steps!);
  await expect.poll(() => session.get(boosters).value.bonanza?.multiplier).toBe(2.5);
});
