import { expect, test } from 'vitest';
import { BonusGames } from '../../../../bonus/api.ts';
import { GameServer, startGame } from '../../../../framework/testkit.ts';
import { PersonalJackpots } from './api.ts';
import { personalJackpotsModule } from './module.ts';
import { MultipliersChanged } from './server.ts';

async function play() {
  const { session, say } = await startGame([personalJackpotsModule], new GameServer());
  const log: unknown[] = [];
  session.on(PersonalJackpots.updatedWithNewBet, ({ key, jackpotsData }) => log.push(['bet', key, jackpotsData![0]!.amount]));
  session.on(PersonalJackpots.updatedWithPrizePool, ({ key, jackpotsData }) => log.push(['pool', key, jackpotsData![0]!.amount]));
  session.on(PersonalJackpots.errorStatusCode, ({ key, statusCode }) => log.push([statusCode, key]));
  const jackpot = { id: 'MINI', multiplier: 10, prizePool: 0 };
  const register = (key: string, ...updateGroups: string[]) =>
    session.ask(PersonalJackpots.register, { key, updateGroups, bet: 100, jackpots: [jackpot] });
  const pushes = (group: string, prizePool: number) => say(MultipliersChanged.type, { group, jackpots: [{ ...jackpot, prizePool }] });
  return { session, log, register, pushes };
}

test('each key hears of its own bet and multipliers, and of nothing after it is given up', async () => {
  const { session, log, register, pushes } = await play();
  expect([await register('a', 'x', 'y'), await register('b', 'x'), await register('a', 'x')]).toEqual([true, true, false]);
  session.publish(PersonalJackpots.betChanged, { key: 'a', bet: 200 });
  session.publish(PersonalJackpots.betChanged, { key: 'a', bet: NaN });
  pushes('y', 5);
  session.publish(PersonalJackpots.removeKeys, { key: 'a' });
  for (const group of ['x', 'y']) pushes(group, 7);
  session.publish(PersonalJackpots.betChanged, { key: 'a', bet: 300 });
  expect(log).toEqual([
    ['ERROR_KEY_EXIST', 'a'],
    ['bet', 'a', 2000],
    ['pool', 'a', 2005],
    ['pool', 'b', 1007],
    ['ERROR_KEY_NOT_FOUND', 'a'],
  ]);
});

test('a jackpot brings back the first bonus game that the player had left', async () => {
  const { session } = await play();
  const started: string[] = [];
  session.on(BonusGames.start, ({ guid, launchMode }) => started.push(`${guid} ${launchMode}`));
  const rewards = [{ type: 'COINS', value: 3 }, ...[17, 18].map((value) => ({ type: 'BONUS_GAME_RESTORED', value }))];
  for (const brought of [undefined, rewards.slice(0, 1), rewards])
    session.publish(PersonalJackpots.rewarded, { key: 'a', rewards: brought });
  expect(started).toEqual(['17 SLOT_BONUS']);
});
