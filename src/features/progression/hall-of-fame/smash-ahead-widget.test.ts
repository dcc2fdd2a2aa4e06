import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { widgetList } from '../../../framework/widgets/tile.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { Observable } from '../../../runtime/observable.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { SmashAhead, smashGames } from '../../arena-games/smash-ahead/api.ts';
import { buildWall, smashAheadStandIn } from '../../arena-games/smash-ahead/stand-in.ts';
import drawn from './smash-ahead-widget.scene.ts';
import { smashAheadWidget, widgetProgress, widgetStateOf, widgetTypeOf } from './smash-ahead-widget.ts';

afterEach(() => void vi.restoreAllMocks());

test('its bar runs up to a higher share, and is at once where it is lower', async () => {
  const { session } = await startGame([], new GameServer());
  const seen: number[] = [];
  const bar = new Observable(0);
  bar.changed.add((value) => void seen.push(value));
  const setProgress = widgetProgress(session, bar);
  setProgress(0.4);
  expect(seen).toEqual([0.4]);
  setProgress(0.8);
  expect(bar.value).toBe(0.4); // on its way
  setProgress(0.2);
  expect(bar.value).toBe(0.2);
  setProgress(0.6);
  await expect.poll(() => bar.value).toBe(0.6);
});

const season = { endsAt: 0, collected: 2, needed: 5, minBet: 500, games: [] as { gameUid: string; premium: boolean }[] };
test.each([
  [season, 1000, 'PENDING FREEMIUM'],
  [season, 100, 'LOCKED FREEMIUM'],
  [season, undefined, 'PENDING FREEMIUM'],
  [{ ...season, games: [{ gameUid: 'a', premium: true }] }, 100, 'ELIGIBLE PREMIUM'],
])('what it shows: %#', (state, bet, shown) => expect(`${widgetStateOf(state, bet)} ${widgetTypeOf(state)}`).toBe(shown));

test('it calls the player to a wall that waits', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(smashAheadStandIn);
  server.change((player) => {
    switchFor(player, { SmashAhead: true });
    buildWall(player, true);
  });
  const { session, screen, tap, see } = await startGame([], server, [drawn]);
  const told: string[] = [];
  answer(SmashAhead, { openArena: () => void told.push('arena') })(session);
  answer(Machines, { current: () => undefined })(session);
  await session.ask(smashGames);
  smashAheadWidget(session);
  widgetList(session, screen);
  expect((await see('redDotAmount')).text).toBe('1');
  await tap('playBtn');
  await expect.poll(() => told).toEqual(['arena']);
});
