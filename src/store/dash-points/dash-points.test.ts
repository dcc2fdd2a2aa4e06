import { expect, test, vi } from 'vitest';
import { GameServer, isStranger, startGame } from '../../framework/testkit.ts';
import { reader } from '../../runtime/record.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { amountOf, item } from '../../stand-in/inventory.ts';
import { days } from '../../stand-in/time.ts';
import { bundlesStandIn } from '../bundles/stand-in.ts';
import { dashPoints } from './dash-points.ts';
import { DashPointsServer } from './server.ts';
import { dashPointsStandIn, pass } from './stand-in.ts';
import {
  type DashPointsState,
  DashPointsStateRecord,
  getMilestonesForType,
  getTimeLimitedRewardForType,
  isTimeLimited,
  mergeStates,
  progressOf,
  stateFrom,
} from './state.ts';

const read = reader(DashPointsStateRecord);
const raw = { seasonId: 4, points: 50, assetId: 'spring', milestones: [{ points: 100, type: 'PAID', bundle: 'b1' }] };

test.each([
  ['no milestones', { milestones: [] }, ''],
  ['another kind of entry without a bundle', { milestones: [{ points: 0, type: 'SIGNPOST' }] }, ''],
  [
    'a track without a bundle',
    { milestones: [{ points: 0, type: 'PROGRESSIVE', bundle: '' }] },
    'should be an entry with the bundle of its prize',
  ],
  ['an entry that is not there', { milestones: [null] }, 'should be there'],
  ['points below 0', { points: -1 }, 'should be a whole number'],
  ['half a point', { points: 1.5 }, 'should be a whole number'],
  ['no points yet, and no word of them', { points: undefined }, ''],
  ['no asset', { assetId: '' }, 'should be a pass with its asset'],
])('a pass with %s', (_, change, refusal) => {
  const reading = () => read({ ...raw, ...change });
  if (refusal) expect(reading).toThrow(refusal);
  else expect(reading().assetId).toBe('spring');
});

const track = [
  { points: 10, type: 'FREE', bundle: 'free' },
  { points: 10, type: 'PAID', bundle: 'paid' },
  { points: 20, type: 'PAID_PLUS', bundle: 'best', endsAt: 9e15 },
  { points: 30, type: 'SIGNPOST' },
];
const passAt = (points: number, more: object = {}): DashPointsState => stateFrom(read({ ...raw, points, milestones: track, ...more }));

test('each premium track shows its own stops and what belongs to everybody', () => {
  const [, best] = passAt(0).milestones;
  expect({
    paid: getMilestonesForType(passAt(0), 'PAID').map(({ pointsNeeded }) => pointsNeeded),
    plus: getMilestonesForType(passAt(0), 'PAID_PLUS').map(({ pointsNeeded }) => pointsNeeded),
    limited: passAt(0).milestones.map(isTimeLimited),
    paidLimited: getTimeLimitedRewardForType(best!, 'PAID'),
    freeLimited: getTimeLimitedRewardForType(best!, 'FREE')?.bundleId,
    onTheWay: progressOf(passAt(14)),
    done: progressOf(passAt(30)),
  }).toEqual({
    paid: [10, 30],
    plus: [10, 20, 30],
    limited: [false, true, false],
    paidLimited: undefined,
    freeLimited: 'best',
    onTheWay: { points: 4, target: 10 },
    done: undefined,
  });
});

const free = (state: string) => ({ milestones: [{ ...track[0], state }] });
test.each([
  ['an older number of points', passAt(40), passAt(20), [4, 40, 'COLLECT_AVAILABLE']],
  ['a prize that had not been collected yet', passAt(10, free('COLLECTED')), passAt(12, free('COLLECT_AVAILABLE')), [4, 12, 'COLLECTED']],
  ['the next season', passAt(40), passAt(0, { seasonId: 5 }), [5, 0, 'NOT_REACHED']],
  ['the last season', passAt(0, { seasonId: 5 }), passAt(40), [5, 0, 'NOT_REACHED']],
  ['a season without a number', passAt(40, { seasonId: undefined }), passAt(0, { seasonId: undefined }), [undefined, 0, 'NOT_REACHED']],
  [
    'new points, from a server that names neither season nor states',
    passAt(10, { seasonId: undefined, ...free('COLLECTED') }),
    passAt(12, { seasonId: undefined }),
    [undefined, 12, 'COLLECTED'],
  ],
  ['the first season of a new count', passAt(9, { seasonId: 5, endsAt: 1 }), passAt(0), [4, 0, 'NOT_REACHED']],
])('a late message tells of %s', (_, known, told, expected) => {
  const now = mergeStates(known, told)!;
  expect([now.seasonId, now.currentPoints, now.milestones[0]!.freeReward!.state]).toEqual(expected);
});

const feature = { featureName: 'hike', updateMessage: 'hike-update', stateMessage: 'hike-state', bundlesFeatureName: 'hike' };
const hike = dashPoints(feature);
const rules = pass({
  feature,
  timing: { days: 7 },
  assetId: 'hike',
  track: [
    { points: 10, items: [item(SkuId.GEMS, 5)] },
    { points: 20, items: [item(SkuId.GEMS, 7)], type: 'PAID' },
  ],
  isOn: () => true,
  isCollectedByHand: true,
});

// It looks at what is known without asking.
test.skipIf(isStranger('silent'))('a prize is paid once, from whichever screen, and the season pays what was left', async () => {
  const server = new GameServer(dashPointsStandIn, bundlesStandIn);
  const { session, say } = await startGame([], server);
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const first = await session.ask(hike);
  const { bundleId } = first!.milestones[0]!.freeReward!;
  server.change((player) => rules.addPoints(player, 25));
  await session.delay(0);
  say('hike-update', { seasonId: first!.seasonId, points: 3 });
  const prize = { points: 10, bundleId };
  const paid = await Promise.all([session.ask(hike.collect, prize), session.ask(hike.collect, prize)]);
  const states = () => session.get(hike).value!.milestones.map(({ freeReward, premiumReward }) => (freeReward ?? premiumReward)!.state);
  const seen = [await hike.rewardsIn(session, bundleId), paid.flat().length, session.get(hike).value!.currentPoints, gems(), states()];
  server.change((player) => rules.buy(player, 'PAID'));
  await session.delay(0);
  seen.push(states());
  server.skip(days(7));
  const next = await session.ask(hike);
  expect([...seen, next!.currentPoints, gems()]).toMatchObject([
    [item(SkuId.GEMS, 5)],
    1,
    25,
    5,
    ['COLLECTED', 'LOCKED'],
    ['COLLECTED', 'COLLECT_AVAILABLE'],
    0,
    12,
  ]);
});

test.skipIf(isStranger('silent'))('a prize that is taken on another device is taken here, too, without a question', async () => {
  const server = new GameServer(dashPointsStandIn);
  server.change((player) => rules.addPoints(player, 10));
  const { session } = await startGame([], server);
  const prize = async () => (await session.ask(hike))!.milestones[0]!.freeReward!;
  const { bundleId, state } = await prize();
  await server.ask(DashPointsServer.collect, { featureName: 'hike', points: 10, bundleId });
  await session.delay(0);
  expect([state, (await prize()).state, server.calls.length]).toEqual(['COLLECT_AVAILABLE', 'COLLECTED', 2]);
});

test('where seasons have no number, fewer points are believed only to an answer, never to a message', async () => {
  const server = new GameServer(dashPointsStandIn);
  const told = (points: number, state: string) => ({
    assetId: 'hike',
    points,
    milestones: [{ points: 10, type: 'FREE', bundle: 'b', state }],
  });
  const tell = (points: number, state: string) => server.answer('dash-points/{featureName}/state', () => told(points, state));
  tell(110, 'COLLECTED');
  const { session, say, settle } = await startGame([], server);
  await session.ask(hike);
  const seen: unknown[] = [];
  const look = async () => {
    await settle();
    const { currentPoints, milestones } = session.get(hike).value!;
    seen.push([currentPoints, milestones[0]!.freeReward!.state]);
  };
  say('hike-update', { points: 40 });
  await look();
  say('hike-state', told(40, 'COLLECT_AVAILABLE'));
  await look();
  tell(0, 'NOT_REACHED'); // a new season
  say('hike-update', { points: 0 });
  await look();
  expect(seen).toEqual([
    [110, 'COLLECTED'],
    [110, 'COLLECTED'],
    [0, 'NOT_REACHED'],
  ]);
});

test('a pass that makes no sense counts as none, and is asked for again', async () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(dashPointsStandIn);
  server.answer('dash-points/{featureName}/state', () => ({ points: -1, assetId: 'hike' }));
  const { session } = await startGame([], server);
  const first = await session.ask(hike);
  server.answer('dash-points/{featureName}/state', () => raw);
  expect([first, (await session.ask(hike))?.currentPoints, error.mock.calls.length]).toEqual([undefined, 50, 1]);
});
