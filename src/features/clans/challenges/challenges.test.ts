import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { days } from '../../../runtime/durations.ts';
import { Refused } from '../../../runtime/server.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { heldBonuses, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { collectChallengeReward, refreshUserClanStatuses } from '../clans/api.ts';
import { clans, enter, exit, found } from '../clans/clans.stand-in.ts';
import { clansStandIn } from '../clans/stand-in.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';
import { openChallengeArena } from './arena.ts';
import scenes from './challenges.scene.ts';
import { help, runningIn } from './challenges.stand-in.ts';
import { finalSkus, getCoinsEstimatedFinalRewardValue, placeOnBar, readyMidRewards } from './model.ts';
import { type ChallengeMidReward, ClanChallengesInfoServer, type ClanChallenge } from './server.ts';
import { clanChallengesInfoStandIn, clanChallengesStandIn } from './stand-in.ts';

const mid = (rewardId: string, progressPosition: number, isCollected = false): ChallengeMidReward => ({
  rewardId,
  progressPosition,
  isCollected,
  customIconUrl: '',
  bundle: [],
  rewardedBundle: [],
});
const challenge = (more: Partial<ClanChallenge>) =>
  ({ progress: 500, goal: 1000, userProgress: 1, midRewards: [], ...more }) as ClanChallenge;

test.each([
  { who: 'who has helped', userProgress: 3, ready: ['a', 'c'] },
  { who: 'who has done nothing', userProgress: 0, ready: [] },
  { who: 'everybody of whom the server does not tell', userProgress: undefined, ready: ['a', 'c'] },
])('$who may collect $ready, the earliest first', ({ userProgress, ready }) => {
  const midRewards = [mid('c', 500), mid('a', 100), mid('b', 300, true), mid('d', 501)];
  expect(readyMidRewards(challenge({ userProgress, midRewards })).map(({ rewardId }) => rewardId)).toEqual(ready);
});

test('rewards stand on the bar where the clan reaches them', () => {
  expect([placeOnBar(challenge({}), mid('', 400), 500), placeOnBar(challenge({ goal: 0 }), mid('', 400), 500)]).toEqual([200, 500]);
});

test('six items of a final reward are shown, and its coins foretold', () => {
  const others = Array.from({ length: 8 }, (_, i): Sku => skuOf(`20${i}`, 1));
  const reward = (bundle: Sku[]) => ({ rewardId: '', bundle, rewardedBundle: [] });
  expect(finalSkus(reward([skuOf('0'), ...others]))).toEqual(others.slice(0, 6));
  expect([undefined, reward(others), reward([skuOf(SkuId.COINS, 700)])].map(getCoinsEstimatedFinalRewardValue)).toEqual([0, 0, 700]);
});

const world = () => new GameServer(clansStandIn, clanChallengesInfoStandIn, clanChallengesStandIn);
const codeOf = (work: Promise<unknown>) =>
  work.then(
    () => 'paid',
    ({ code }: Refused) => code,
  );

test('members climb together; who has helped is paid once, and who has not gets nothing', async () => {
  const ann = world();
  const bo = new GameServer(ann);
  ann.change(memberWith(0));
  const clanId = ann.change((player) => clans.of(player)!.id);
  bo.change((player) => void enter(clans.find(clanId)!, player));
  const ask = async (server: GameServer) => (await server.ask(ClanChallengesInfoServer.challenges, { clanId })).challenges[0]!;
  const before = (await ask(bo)).progress;
  ann.spin();
  expect((await ask(bo)).progress).toBe(before + 1);

  const { challengeId, goal } = await ask(ann);
  ann.change((player) => help(clans.of(player)!, player, runningIn(clans.of(player)!)[0]!.name, goal));
  const coins = () => ann.change((player) => player.coins);
  const had = coins();
  const final = { clanId, challengeId, rewardId: 'final' };
  await ann.ask(collectChallengeReward, final);
  const paid = coins() - had;
  await ann.ask(collectChallengeReward, final);
  expect([paid > 0, coins() - had - paid]).toEqual([true, 0]);
  expect([
    await codeOf(bo.ask(collectChallengeReward, final)),
    await codeOf(bo.ask(collectChallengeReward, { ...final, clanId: '2' })),
  ]).not.toContain('paid');
});

test.each([
  { away: 6.9, waits: 'in the clan' },
  { away: 40, waits: 'in the inbox' },
])('the final reward of who stays away for $away days waits $waits', async ({ away, waits }) => {
  const server = world();
  server.raise(LoggedIn, undefined);
  server.change(memberWith(0));
  const clanId = server.change((player) => clans.of(player)!.id);
  const { name, id: challengeId, season } = server.change((player) => runningIn(clans.of(player)!)[0]!);
  server.change((player) => help(clans.of(player)!, player, name, 1e6));
  const final = { clanId, challengeId, rewardId: 'final' };
  server.skip(season.endsAt - clock.now() + days(away));
  for (const _ of [1, 2]) server.raise(LoggedIn, undefined);
  const held = server.change((player) => heldBonuses(player, 'PROMOTION'));
  const isKept = held.filter(({ bonusInfo }) => (bonusInfo as { prizeId: string }).prizeId === `${challengeId}/final`).length === 1;
  expect([isKept, await codeOf(server.ask(collectChallengeReward, final))]).toEqual([waits === 'in the inbox', 'paid']);
});

/** The arena of a challenge of which so much is done. */
async function openArena(part: number) {
  const server = world();
  server.change((player) => {
    memberWith(0)(player);
    const clan = clans.of(player)!;
    const [{ name, pot }] = runningIn(clan) as [ReturnType<typeof runningIn>[number]];
    help(clan, player, name, Math.ceil(pot.goal * part));
  });
  const clanId = server.change((player) => clans.of(player)!.id);
  const { challenges } = await server.ask(ClanChallengesInfoServer.challenges, { clanId });
  const game = await startGame([], server, scenes);
  const open = () => openChallengeArena(game.session, { clanId, challengeId: challenges[0]!.challengeId, activationSource: 'test' });
  return { ...game, server, open };
}

test('who is no longer in the clan hears so from the server, as no failure, and asks for its challenges no more', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { server, session, open } = await openArena(0.3);
  await refreshUserClanStatuses(session);
  server.change((player) => exit(clans.of(player)!, player)); // as on another device
  server.calls.length = 0;
  const results = [(await open()).result];
  server.skip(60_000);
  results.push((await open()).result);
  const asked = server.calls.filter((path) => path === ClanChallengesInfoServer.challenges.path).length;
  expect([results, asked, errors.mock.calls]).toEqual([['NONE', 'NONE'], 1, []]);
});

test('a reward that cannot be had stays on the bar, and can be tried again', async () => {
  const { server, tap, open } = await openArena(0.3);
  server.answer(collectChallengeReward.path, () => Promise.reject(new Error('down')));
  const closed = open();
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  await tap('midRewardBtn', 0);
  await tap('okBtn');
  await tap('sceneChallengeArena@.object#closeBtn');
  const { challenge: left } = await closed;
  expect([left!.midRewards.some(({ isCollected }) => isCollected), coins()]).toEqual([false, before]);
  expect(readyMidRewards(left!)).not.toEqual([]);
});

test('one tap at the summit collects all that waits, each reward once', async () => {
  const { server, see, tap, open } = await openArena(1);
  let asked = 0;
  const send = server.send.bind(server);
  vi.spyOn(server, 'send').mockImplementation((call) => {
    if (call.path === collectChallengeReward.path) asked++;
    return send(call);
  });
  const closed = open();
  await tap('centralBtn');
  await expect.poll(async () => (await see('finalReceived')).visible).toBe(true);
  await tap('sceneChallengeArena@.object#closeBtn');
  const { challenge: left } = await closed;
  expect([left!.isFinalRewardCollected, readyMidRewards(left!), asked]).toEqual([true, [], left!.midRewards.length + 1]);
});

test('a reward that the server refuses does not hold up the next one', async () => {
  const { server, tap, open } = await openArena(0.5);
  let asked = 0;
  server.answer(collectChallengeReward.path, () => {
    if (++asked === 1) throw new Refused('collect', 200, 1);
    return { rewards: [skuOf(SkuId.GEMS, 5)] };
  });
  void open();
  await tap('midRewardBtn', 1);
  await tap('okBtn');
  await expect.poll(() => asked).toBeGreaterThan(1);
});

test.each(['in the arena that is still open', 'in their inbox'])(
  'who leaves the clan, even as its last member, gets what they have not collected %s, once',
  async (where) => {
    const server = world();
    const { clanId, challengeId } = server.change((player) => {
      const clan = found({ name: 'Owls' }, player);
      const [{ id, name, pot }] = runningIn(clan) as [ReturnType<typeof runningIn>[number]];
      help(clan, player, name, pot.goal);
      exit(clan, player);
      return { clanId: clan.id, challengeId: id };
    });
    const coins = () => server.change((player) => player.coins);
    const collect = async () => {
      const before = coins();
      for (const rewardId of ['mid-0', 'mid-1', 'mid-2', 'final'])
        await server.ask(collectChallengeReward, { clanId, challengeId, rewardId });
      return coins() - before;
    };
    const open = () =>
      server.change((player) => {
        const before = player.coins;
        for (const { bonusId } of heldBonuses(player, 'PROMOTION')) settleBonus(player, bonusId);
        return player.coins - before;
      });
    const paid = where === 'in their inbox' ? open() : await collect();
    expect([paid > 0, open(), await collect()]).toEqual([true, 0, 0]);
  },
);
