/*
 * Runs `loadFlags` against a game server with prepared answers and reads the resulting profile
 * from the session. The cases cover gaps in the login's answer, a message that comes before it,
 * and a later activation; merging is tried on a bare `Flags`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Modules } from '../framework/feature.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { flags, Flags, loadFlags } from './flags.ts';

afterEach(() => void vi.restoreAllMocks());

test.each([
  { answer: { segmentIds: [968] }, segmentIds: [968], missing: ['featureIds'] },
  { answer: { segmentIds: [], featureIds: [] }, segmentIds: [], missing: [] },
  { answer: null, segmentIds: [], missing: ['featuresDto'] },
])('what the login lacks is off, with a warning: $missing', async ({ answer, segmentIds, missing }) => {
  const warnings = vi.spyOn(console, 'warn').mockReturnValue();
  const server = new GameServer();
  server.answer('features/login', () => answer);
  const { session, told } = await startGame([], server);
  await loadFlags(session);
  // Two events are logged, one for the segments and one for the features, even if both lists are
  // empty.
  expect([session.get(flags).currentProfile, told.length]).toEqual([{ segmentIds, featureIds: [] }, 2]);
  expect(warnings.mock.calls.map(([line]) => /GameFeature: (\w+) is null/.exec(line)?.[1])).toEqual(missing);
});

test('a switch that overtakes the answer of the login holds', async () => {
  const server = new GameServer();
  server.answer('features/login', () => ({ segmentIds: [], featureIds: ['Quest'] }));
  const { session, say } = await startGame([], server);
  const loading = loadFlags(session);
  // This comes while the login is still awaited. It puts a new profile object in place, by which
  // `loadFlags` knows that the login's answer is older.
  say('features.changed', { featureIds: ['Lava'] });
  await loading;
  expect(session.get(flags).currentProfile.featureIds).toEqual(['Lava']);
});

test('merging keeps the order, adds nothing twice, and lets removing win', () => {
  const known = new Flags();
  known.set({ segmentIds: [968], featureIds: ['c'] });
  // Joined, the list is c, a, b, as c keeps its first place; then b is taken out.
  known.merge(['a', 'b', 'c'], ['b']);
  expect(known.currentProfile).toEqual({ segmentIds: [968], featureIds: ['c', 'a'] });
});

test('what the player has unlocked starts if the server confirms it', async () => {
  const server = new GameServer();
  server.answer('features/login', () => ({ segmentIds: [], featureIds: ['Lava'] }));
  server.answer('features/enabled', () => ({ segmentIds: [968], featureIds: [] }));
  const { session } = await startGame([], server);
  await loadFlags(session);
  // The number is asked for as a segment, the string as a feature. The answer confirms 968 alone,
  // so `Quest` stays off, and `Lava` stays on because activating takes nothing away.
  await session.ask(Modules.activate, [968, 'Quest']);
  expect(session.get(flags).currentProfile).toEqual({ segmentIds: [968], featureIds: ['Lava'] });
});
