import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { doubtAll } from '../../../runtime/live.ts';
import { Ranks } from './api.ts';
import { benefitsOf, getStatusForRank } from './model.ts';
import { ranksModule } from './module.ts';
import rankScenes from './ranks.scene.ts';
import { type Multiplier, RanksServer } from './server.ts';
import { rankOf, ranksStandIn } from './stand-in.ts';

afterEach(() => void vi.restoreAllMocks());

const uniqueRankStatuses = [21, 1, 11].map((fromRank) => ({ fromRank, rankStatus: `from ${fromRank}` }));

test.each([
  [15, 'from 11'],
  [30, 'from 21'],
  [31, undefined],
  [0, undefined],
])('rank %i stands in the group "%s"', (rank, status) => expect(getStatusForRank({ uniqueRankStatuses }, rank)).toBe(status));

const multiplier = (type: Multiplier['type'], multiplierPercent: number): Multiplier => ({
  type,
  multiplierPercent,
  features: { freemium: ['bonus', 'gifts'], purchase: ['coins'] },
});
const allRankMultipliers = [
  { rank: 2, multipliers: [multiplier('PURCHASE', 5)] },
  { rank: 4, multipliers: [multiplier('PURCHASE', 10), multiplier('FREEMIUM', 3)] },
];

test.each([
  [1, { state: 'noBenefits' }],
  [2, { state: 'single', percents: ['5%', ''], features: ['coins', ''] }],
  [3, { state: 'error' }],
  [4, { state: 'common', percents: ['3%', '10%'], features: ['bonus\ngifts', 'coins'] }],
  [5, { state: 'locked' }],
])('rank %i brings %o', (rank, benefits) => expect(benefitsOf({ allRankMultipliers }, rank)).toEqual(benefits));

test('coins that are played lift the rank, and what is left counts for the next', async () => {
  const server = new GameServer(ranksStandIn);
  await server.change((player) => void (player.level = 10));
  server.spin({ bet: 150_000 + 1000 });
  server.spin({ bet: 5000, kind: 'freeSpin' });
  expect(await server.ask(RanksServer.data)).toMatchObject({ rank: 2, experience: 151_000, coinsInCurrentRank: 1000 });
});

test('the benefits open without an answer of the server, and say so', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, see } = await startGame([ranksModule], new GameServer(), rankScenes);
  session.start((me) => me.ask(Ranks.showBenefits));
  expect((await see('descriptionState')).state).toBe('error');
});

test.each([
  { server: 'tells of it', manners: [] },
  { server: 'only answers who asks', manners: ['silent'] },
] as const)('a new rank is celebrated once, and an old one is not, where the server $server', async ({ manners }) => {
  const server = new GameServer(ranksStandIn);
  server.manners = manners;
  server.change((player) => {
    player.level = 10;
    rankOf(player).rank = 5;
  });
  const { session, leaveLobby, see, tap, settle, staysAway } = await startGame([ranksModule], server, rankScenes);
  leaveLobby();
  await expect.poll(() => server.calls).toContain('ranks');
  expect(await staysAway('rankTxt')).toBe(true);

  server.spin({ bet: 10_000_000 });
  expect((await see('rankTxt')).text).toBe('rank_up_text');
  await tap('closeBtn');
  await settle();
  doubtAll(session, 'movedBySpins', clock.now() + 1, 0);
  expect(await staysAway('rankTxt')).toBe(true);
});
