import { expect, test } from 'vitest';
import { startModule } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { isServed } from '../../runtime/bus.ts';
import { Unreachable } from '../../runtime/server.ts';
import { hours } from '../../stand-in/time.ts';
import { HeroGames, playsForHeroes } from './api.ts';
import { heroGames } from './module.ts';
import { heroGamesStandIn, playsHeroGame } from './stand-in.ts';

const begun: string[] = [];
for (const heroId of [7, 8, 9])
  playsHeroGame({
    heroId,
    gameType: `hero-${heroId}`,
    coolDownMs: hours(heroId),
    isAvailable: () => heroId !== 9,
    begin: () => `game-${begun.push('')}`,
  });

async function enter() {
  const server = new GameServer(heroGamesStandIn);
  const { session } = await startGame([heroGames], server);
  await expect.poll(() => isServed(session, HeroGames.register)).toBe(true);
  const told: boolean[][] = [];
  session.on(HeroGames.stateUpdated, (games) => void told.push(games.map(({ activatable }) => activatable)));
  const register = (...ids: number[]) =>
    session.ask(HeroGames.register, { heroGameConfigs: ids.map((heroId) => ({ heroId, gameType: `hero-${heroId}` })) });
  return { server, session, told, register };
}

test('only heroes whose game is here are announced, and again when a game begins', async () => {
  const { server, session, told, register } = await enter();
  expect([await session.ask(HeroGames.getState), server.calls]).toEqual([undefined, []]);
  await register(7);
  await register(9);
  expect(told).toEqual([[true], [true, false]]);
  const game = await session.ask(HeroGames.activate, { heroId: 7 });
  await expect.poll(() => told.at(-1)).toEqual([false, false]);
  const [seven] = (await session.ask(HeroGames.getState))!;
  expect([game?.gameId, seven?.inCooldown]).toEqual([expect.stringMatching(/^game-/), true]);
});

test('a hero who has rested can play again, and no sooner', async () => {
  const { server, session } = await enter();
  const activate = () => session.ask(HeroGames.activate, { heroId: 7 });
  const seen = [await activate(), await activate()];
  server.skip(hours(7));
  seen.push(await activate());
  expect(seen.map((game) => game !== undefined)).toEqual([true, false, true]);
  expect(await session.ask(HeroGames.getInfo, { heroId: 7 })).toMatchObject({ gameType: 'hero-7', activatable: false });
});

test('whoever asks without a server, or for nobody, gets nothing', async () => {
  const { server, session } = await enter();
  const nobody = await session.ask(HeroGames.getInfo, { heroId: 99 });
  server.answer('hero-games/{heroId}/activate', () => Promise.reject(new Unreachable()));
  expect([nobody, await session.ask(HeroGames.activate, { heroId: 8 })]).toEqual([undefined, undefined]);
});

test('a game that starts before the others are listening is announced all the same', async () => {
  const { session } = await startGame([], new GameServer(heroGamesStandIn));
  const told = session.next(HeroGames.stateUpdated);
  await playsForHeroes([{ heroId: 8, gameType: 'hero-8' }])(session);
  await startModule(session, heroGames);
  expect(await told).toMatchObject([{ activatable: true }]);
});
