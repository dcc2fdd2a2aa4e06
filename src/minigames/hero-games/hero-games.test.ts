import { expect, test, vi } from 'vitest';
import { GlimCards } from '../../features/albums/glim-cards/api.ts';
import { startModule } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { isServed } from '../../runtime/bus.ts';
import { Unreachable } from '../../runtime/server.ts';
import { hours, minutes } from '../../stand-in/time.ts';
import { HeroGames, playsForHeroes } from './api.ts';
import { heroGames } from './module.ts';
import { heroGamesStandIn, playsHeroGame } from './stand-in.ts';

const begun: string[] = [];
const heroesHeld = new Set([7, 8]);
for (const heroId of [7, 8, 9])
  playsHeroGame({
    heroId,
    gameType: `hero-${heroId}`,
    coolDownMs: hours(heroId),
    isAvailable: () => heroesHeld.has(heroId),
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

test('a hero whom new cards bring is announced', async () => {
  const { session, told, register } = await enter();
  await register(9);
  heroesHeld.add(9);
  session.publish(GlimCards.cardsChanged, { albumIds: [1] });
  await expect.poll(() => told).toEqual([[false], [true]]);
  heroesHeld.delete(9);
});

test('what the server said counts for five minutes, and no longer, even if it is silent then', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { server, session, told, register } = await enter();
  await register(7);
  const isKnown = async () => (await session.ask(HeroGames.getInfo, { heroId: 7 })) !== undefined;
  server.answer('hero-games', () => Promise.reject(new Unreachable()));
  const seen = [await isKnown()];
  server.skip(minutes(5));
  seen.push(await isKnown());
  server.answer('hero-games', () => ({ games: [{ heroId: 7, activatable: false }] }));
  seen.push(await isKnown());
  expect(seen).toEqual([true, false, true]);
  expect(told).toEqual([[true], [false]]);
  expect(errors.mock.calls.flat().join()).toContain('Execute Expiration ---> ');
  errors.mockRestore();
});

test('a game that starts before the others are listening is announced all the same', async () => {
  const { session } = await startGame([], new GameServer(heroGamesStandIn));
  const told = session.next(HeroGames.stateUpdated);
  await playsForHeroes([{ heroId: 8, gameType: 'hero-8' }])(session);
  await startModule(session, heroGames);
  expect(await told).toMatchObject([{ activatable: true }]);
});
