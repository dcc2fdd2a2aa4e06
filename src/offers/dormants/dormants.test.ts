import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Lobby } from '../../lobby/api.ts';
import { answer } from '../../runtime/bus.ts';
import { FeatureServer } from '../../runtime/server/features.ts';
import { days } from '../../stand-in/time.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import { dormantsManagement } from './module.ts';
import { dormantsStandIn } from './stand-in.ts';

/**
 * The first login notes when the player was last seen, and the second measures the absence from
 * there, so both are needed.
 */
async function comeBackAfter(away: number) {
  const server = new GameServer(dormantsStandIn, currencyStandIn);
  await server.ask(FeatureServer.login);
  server.skip(away);
  const { featureIds } = await server.ask(FeatureServer.login);
  return { server, isWelcomed: featureIds.includes('DormantsManagement') };
}

// One day on either side of the limit, which itself counts as long enough.
test.each([
  { away: 13, isWelcomed: false },
  { away: 14, isWelcomed: true },
])('after $away days away the player is welcomed: $isWelcomed', async ({ away, isWelcomed }) => {
  expect((await comeBackAfter(days(away))).isWelcomed).toBe(isWelcomed);
});

test('presents stand in rows of three, are paid once, and lead to a machine', async () => {
  const { server } = await comeBackAfter(days(35));
  // The machine is put in by hand, so that the test does not hang on the player's level. With a
  // fallback picture it is offered even if the lobby can't open it.
  const machines = [{ machineId: 585, fallbackIcon: 'tile' }];
  const { dormant } = (await server.send({ http: 'GET', base: 'stage_data:dormants_service_path', path: 'info', args: {} })).payload as {
    dormant: object;
  };
  server.answer('info', () => ({ dormant: { ...dormant, machines } }));
  const game = await startGame([dormantsManagement], server);
  const launched: unknown[] = [];
  answer(Lobby, { launch: (_, { machineId }) => (launched.push(machineId), { isLaunched: true }) })(game.session);

  // Counted from 0, this is the fifth present. 35 days are five weeks, and more than three weeks
  // add the last one, hence rows of three and two.
  await game.see('skuAmount', 4);
  const rows = [0, 1].map(async (row) => (await game.see('skuHolderLayout', row)).children.length);
  expect(await Promise.all(rows)).toEqual([3, 2]);
  const before = server.change(({ coins }) => coins);
  await game.tap('collectBtn');
  await game.tap('machineBtn');
  await expect.poll(() => launched).toEqual([585]);
  // Compared only after the launch, so that a second payment on the way would show.
  expect(server.change(({ coins }) => coins) - before).toBe(1_250_000);
});
