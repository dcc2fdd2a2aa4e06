import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { spinTeller } from '../../../machine/spin-teller.ts';
import { type Achievement, AchievementProgress, achievements, AchievementsServer, followAchievements } from './api.ts';

const spins = { id: '11', uniqueId: '11', eventsCount: 0, target: 20, conditions: { spinsLimit: 50 } };

/** A server that counts one more with each answer. */
async function follow(answer: (counted: object[]) => unknown, record: object = spins) {
  const server = new GameServer();
  let progress = 0;
  server.answer(AchievementsServer.getAchievementsInfo.path, () => answer([{ ...record, progress: ++progress }]));
  const { session, say, settle } = await startGame([], server);
  const seen: Achievement[] = [];
  await session.ask(achievements(['11']));
  followAchievements(session, ['11'], ([known]) => void seen.push(known!));
  const spins = spinTeller(session, 7);
  const spin = async (meanwhile = () => {}) => {
    server.skip(10_000); // from the last question
    spins.began(1000);
    meanwhile();
    spins.ended();
    await settle();
  };
  return { server, say, seen, spin };
}

test.each([
  ['a list', (counted: object[]) => counted],
  ['a record', (counted: object[]) => ({ achievements: counted })],
])('a server that tells no times, sends no messages and answers with %s, moves the player on with each spin', async (_, answer) => {
  const { seen, spin } = await follow(answer);
  await spin();
  await spin();
  expect(seen.map(({ progress }) => progress)).toEqual([1, 2, 3]);
});

test('a message counts at once, also one that tells only the progress, and an older one is dropped', async () => {
  const { server, say, seen, spin } = await follow((counted) => counted, { ...spins, timestamp: 100 });
  const tell = (progress: number, timestamp?: number) => say(AchievementProgress.type, { id: '11', progress, timestamp });
  await spin(() => tell(5, 120));
  await spin(() => (tell(4, 90), tell(6)));
  expect(seen.map(({ progress }) => progress)).toEqual([1, 5, 6]);
  expect([seen.at(-1), server.calls.length]).toMatchObject([{ target: 20, conditions: { spinsLimit: 50 } }, 1]);
});
