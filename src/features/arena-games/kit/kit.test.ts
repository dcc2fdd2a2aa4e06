import { expect, test, vi } from 'vitest';
import { featureModule } from '../../../framework/feature.ts';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { int, list } from '../../../runtime/record.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { UserScoreServer, wallet } from '../../../runtime/wallet.ts';
import { endOf, isRunning, switchFor, timingOf } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { days, seasonAt } from '../../../stand-in/time.ts';
import { Sku, SkuId } from '../../../store/rewards/api.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { arenaGame, duringSeason, onBoard, optionalTokens, playComparing, totalTokens } from './api.ts';
import { FeatureGameServer } from './server.ts';
import { arenaGamesStandIn, playsArenaGame } from './stand-in.ts';
import { playsToReward } from './testkit.ts';

/** Five nuts, one of them golden. */
const nuts = arenaGame({
  id: 'NUTS',
  name: 'Nuts',
  board: { cracked: list(int), optionalTokens: optionalTokens('HAMMER') },
  result: { nut: int, rewards: list(Sku) },
  rewards: ({ rewards }) => rewards,
});
const served = playsArenaGame('NUTS', {
  gameType: 'NUTS',
  flag: 'Tumblefold',
  tokens: { first: 3, limit: 4, spins: 2 },
  begin: () => ({ cracked: [] as number[] }),
  board: (_, { cracked }) => ({ cracked, optionalTokens: [{ type: 'HAMMER', amount: 2 }, { type: 'SAW' }] }),
  play(player, state, nut) {
    if (state.cracked.includes(Number(nut))) throw new Error('It is open.');
    state.cracked = nut === 4 ? [] : [...state.cracked, Number(nut)];
    return { nut, rewards: nut === 4 ? grant(player, [item(SkuId.COINS, 7000)]) : [] };
  },
});

function newServer(): GameServer {
  const server = new GameServer(arenaGamesStandIn, lifecycleStandIn);
  server.change((player) => switchFor(player, { Tumblefold: true }));
  return server;
}

test('a board is played to its reward, and the page may close after any move', async () => {
  const server = newServer();
  const { rewards } = await playsToReward(server, {
    game: nuts,
    give: (player) => served.giveTokens(player, 10),
    move: ({ cracked }, random) => [random.pick([0, 1, 2, 3, 4].filter((nut) => !cracked.includes(nut)))],
    sees: ({ cracked }) => cracked,
    isPaid: (result) => result.rewards.length > 0,
  });
  expect(rewards).toMatchObject([{ skuId: SkuId.COINS, skuData: { amount: 7000 } }]);
});

// The source of the tokens is a message.
test.skipIf(isStranger('silent'))(
  'spins bring tokens up to the limit, and boosters of a kind that we do not know are left out',
  async () => {
    const warned = vi.spyOn(console, 'warn').mockReturnValue();
    const server = newServer();
    const { session } = await startGame([], server);
    const tokens = session.get(nuts.tokens);
    await session.ask(nuts.tokens);
    for (let i = 0; i < 9; i++) server.spin({ bet: 50_000 });
    await expect.poll(() => tokens.value).toMatchObject({ organicTokens: { amount: 4, limit: 4 }, source: 'Message' });
    const { optionalTokens: boosters } = await session.ask(nuts.board);
    expect(boosters).toEqual([{ type: 'HAMMER', amount: 2, appliedAmount: 0 }]);
    expect(warned.mock.calls.join()).toContain('Unknown booster type: SAW was ignored');

    server.answer('feature-games/{featureGameId}/widget-info', () => undefined);
    expect([await session.ask(nuts.refreshTokens), totalTokens(tokens.value)]).toEqual([false, 4]);
  },
);

function untilItRuns(server: GameServer): void {
  while (!server.change((player) => isRunning(player, 'Tumblefold'))) server.skip(days(1));
}

/** The season has ended so many milliseconds ago, with 7 bought tokens left. */
function serverAfterSeason(ms: number): GameServer {
  const server = new GameServer(arenaGamesStandIn);
  server.change((player) => (player.level = 60));
  untilItRuns(server);
  server.change((player) => served.giveTokens(player, 7));
  server.skip(server.change((player) => endOf(player, 'Tumblefold')) - clock.now() + ms);
  return server;
}

test('tokens that were bought outlast the season, but for those of moves that come just after its end', async () => {
  const server = serverAfterSeason(10_000);
  for (const nut of [0, 1, 2, 3, 4]) await server.ask(FeatureGameServer.play, { featureGameId: 'NUTS', playArguments: [nut] });
  untilItRuns(server);
  const tokens = await server.ask(FeatureGameServer.getWidgetInfo, { featureGameId: 'NUTS' });
  expect([tokens?.organicTokens.amount, tokens?.extraTokenAmount]).toEqual([3, 7 - 2]);
});

test('tokens that an older save has put aside for the next season come once, with those of the pause', async () => {
  const server = serverAfterSeason(60_000);
  server.change((player) => {
    player.kept.set('for the next season', { 'arena-game.NUTS': 7 });
    served.giveTokens(player, 2);
  });
  untilItRuns(server);
  expect(await server.ask(FeatureGameServer.getWidgetInfo, { featureGameId: 'NUTS' })).toMatchObject({ extraTokenAmount: 7 + 2 });
});

test('a move whose answer is lost costs one token, and the board shows it', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  await Promise.all([session.ask(nuts.board), session.ask(nuts.tokens)]);
  const { path } = FeatureGameServer.play;
  server.answer(path, async () => {
    await server.ask(FeatureGameServer.getBoardState, { featureGameId: 'NUTS' });
    server.change((player) =>
      arenaGamesStandIn[`POST ${FeatureGameServer.play.base}/${path}`]!(player, { featureGameId: 'NUTS', playArguments: [2] }),
    );
    throw new Error('the answer is lost');
  });
  await expect(session.ask(nuts.play, [2])).rejects.toThrow('lost');
  expect([session.get(nuts.board).value.cracked, totalTokens(session.get(nuts.tokens).value)]).toEqual([[2], 2]);
});

test('a move on a board that another device has finished shows the new board, and the tokens that are left', async () => {
  const server = newServer();
  const devices = [await startGame([], server), await startGame([], server)].map(({ session }) => session);
  server.change((player) => served.giveTokens(player, 1));
  await Promise.all(devices.flatMap((session) => [session.ask(nuts.board), session.ask(nuts.tokens)]));
  for (const nut of [0, 1, 4]) await devices[0]!.ask(nuts.play, [nut]);
  await devices[1]!.get(nuts.board).refresh();
  expect(totalTokens(devices[1]!.get(nuts.tokens).value)).toBe(1);
  await devices[1]!.ask(nuts.play, [2]);
  expect(devices[1]!.get(nuts.board).value.cracked).toEqual([2]);
});

test('a move that is asked for again after its answer got lost still tells what is new on the board', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  const play = playComparing(nuts, ({ nut }, { cracked }) => !cracked.includes(nut));
  const { path } = FeatureGameServer.play;
  const move = [2];
  server.meanwhile(path, () => Promise.reject(new Unreachable(path)));
  await expect(session.ask(play, move)).rejects.toThrow(path);
  server.answerOnce(path, () => ({ nut: 2 })); // the server knows it by its guid
  expect([session.get(nuts.board).value.cracked, await session.ask(play, move)]).toEqual([[2], true]);
});

test('who leaves in the middle of a move has played it, and what is shown elsewhere waits for its end', async () => {
  const server = newServer();
  const { session, screen } = await startGame([], server);
  const drawn: string[] = [];
  const [arena, panel] = [session.child(), session.child()];
  const move = onBoard(arena, nuts, ({ cracked }) => drawn.push(`arena ${cracked}`));
  onBoard(panel, nuts, ({ cracked }) => drawn.push(`panel ${cracked}`));
  await session.ask(nuts.board);
  await move([1], async (_, pay) => {
    drawn.push('shown');
    await pay(screen, []);
  });
  const left = move([4], () => drawn.push('never shown')).catch(() => 'left');
  arena.end();
  expect(await left).toBe('left');
  await expect.poll(() => session.get(nuts.board).value.cracked).toEqual([]);
  expect(drawn).toEqual(['arena ', 'panel ', 'panel 1', 'shown', 'arena 1', 'panel ']);
  expect(server.change(({ coins }) => coins)).toBe(1_007_000);
});

test('whoever leaves before their prize is shown has it in the balance, also where no answer tells that', async () => {
  const server = newServer();
  const send = server.send.bind(server);
  server.send = async (call) => ({ payload: (await send(call)).payload });
  server.answer(UserScoreServer.scores.path, () => ({ balance: server.change(({ coins }) => coins), level: 1, progress: 0 }));
  const { session } = await startGame([], server);
  const arena = session.child();
  const move = onBoard(arena, nuts, () => {});
  await session.ask(nuts.board);
  void move([4], () => {}).catch(() => {});
  arena.end();
  await expect.poll(() => session.get(wallet).shown).toBe(1_007_000);
});

test('what belongs to a season ends with it, and begins anew with the next one', async () => {
  const server = newServer();
  const told: string[] = [];
  const game = featureModule({
    name: 'Nuts',
    flags: [],
    load: async () => ({
      default: {
        always: [
          duringSeason(nuts.id, (host, { configId }) => {
            told.push(`begins ${configId}`);
            host.own(() => told.push(`ends ${configId}`));
          }),
        ],
      },
    }),
  });
  const { say, settle } = await startGame([featureLifecycle, game], server);
  await expect.poll(() => told.length).toBe(1);
  say('featureLifecycle.changed', {}); // the same season, told again
  await settle();
  server.skip(days(28));
  say('featureLifecycle.changed', {});
  await expect.poll(() => told.length).toBe(3);
  const [first, second] = [told[0]!.split(' ')[1], told[2]!.split(' ')[1]];
  expect(told).toEqual([`begins ${first}`, `ends ${first}`, `begins ${second}`]);
});

test('tokens that are paid for in the pause are there when the next season begins, once; free ones of the last one are gone', () => {
  const server = new GameServer(arenaGamesStandIn);
  const season = () => server.change((player) => seasonAt(timingOf('Tumblefold')(player)));
  const tokens = () => {
    let count = 0;
    while (server.change((player) => served.takeToken(player))) count++;
    return count;
  };
  const begins = () => {
    const { startsAt } = season();
    while (season().startsAt === startsAt) server.skip(days(1));
  };
  begins();
  const inPause = () => server.skip(season().endsAt - clock.now());
  inPause();
  server.change((player) => served.giveTokens(player, 8));
  expect(tokens()).toBe(0);
  begins();
  expect(tokens()).toBe(3 + 8);
  begins();
  expect(tokens()).toBe(3);
});
