import { expect, test } from 'vitest';
import { SceneNode } from '../../engine/nodes/node.ts';
import { blankGame } from '../../framework/testkit.ts';
import { reader } from '../../runtime/record.ts';
import { start } from '../../runtime/steps.ts';
import { type SkuData, SkuId, skuOf } from '../../store/rewards/api.ts';
import {
  addWonBalls,
  afterJackpot,
  assignNetHits,
  buildBall,
  gameModel,
  isBlazeBoltsCountUpdated,
  multiplierText,
  type PachinkoGameModel,
  playOrPostponeModel,
  PreviewBatchCache,
  toBucketType,
  wonJackpotBalls,
} from './model.ts';
import { pathsOf } from './paths.stand-in.ts';
import { ballPath, playPaths, scalePath, straightPath } from './paths.ts';
import { PachinkoServer } from './server.ts';

const record = { dropped: true, type: 'green', bucketIndex: 0, pins: [], netHits: [], usedGoldenPegCount: 0, newGoldenPegHits: 0 };

test.each([
  { server: { dropped: false, bucketIndex: 3 }, ball: { type: 'GREEN', bucketIndex: -1 }, why: 'it has not fallen yet' },
  { server: { type: 'red', bucketIndex: 3 }, ball: { type: 'RED', bucketIndex: 3 }, why: 'red' },
  { server: { type: 'RED' }, ball: { type: 'GREEN', bucketIndex: 0 }, why: 'any other name is green' },
  { server: { pins: undefined }, ball: { pinHits: [] }, why: 'no list of pins' },
])('a ball as the server tells it: $why', ({ server, ball }) => expect(buildBall({ ...record, ...server })).toMatchObject(ball));

test('each net is told by the first ball in its bucket, or else by the first of all', () => {
  const ball = (bucketIndex: number, ...netHits: { id: number; hits: number }[]) => buildBall({ ...record, bucketIndex, netHits });
  const told = (...balls: ReturnType<typeof ball>[]) => assignNetHits(balls).map((one) => [one.bucketIndex, one.netBucketsHits]);
  expect(told(ball(0, { id: 2, hits: 1 }), ball(1, { id: 2, hits: 2 }), ball(2))).toEqual([
    [2, [{ id: 2, hits: 3 }]],
    [0, []],
    [1, []],
  ]);
  expect(told(ball(0), ball(1, { id: 5, hits: 1 }))).toEqual([
    [0, [{ id: 5, hits: 1 }]],
    [1, []],
  ]);
});

test.each([
  { why: 'for sale', netBoosterPurchaseAvailable: true, balls: [{}], hasNets: false },
  { why: 'bought', netBoosterPurchaseAvailable: false, balls: [{}], hasNets: true },
  { why: 'too late for it', netBoosterPurchaseAvailable: false, balls: [{ dropped: true }], hasNets: false },
])('golden pegs and nets follow from what every server tells: $why', ({ netBoosterPurchaseAvailable, balls, hasNets }) => {
  const pins = [
    ['1', 0],
    ['3', 4],
    ['3', 5],
    ['3', 6],
  ].map(([type, id]) => ({ type, id }));
  const hit = { dropped: true, pins: [{ id: 4, hits: 1 }] };
  const told = {
    gameId: 'a',
    pins,
    balls: [hit, ...balls],
    totalGoldenPegsCount: 2,
    netBoosterAvailable: true,
    netBoosterPurchaseAvailable,
  };
  const game = gameModel(reader(PachinkoServer.getStartConfig.answer)({ game: told }).game!);
  expect(game.goldenPegs).toEqual([
    { id: 4, isUsed: true },
    { id: 5, isUsed: false },
  ]);
  expect(game.hasNets).toBe(hasNets);
});

test('as many jackpot balls have fallen as the server has played', () => {
  const game = { balls: [buildBall(record)] } as unknown as PachinkoGameModel;
  const played = { totalRewards: [], balls: [record, record, record] } as unknown as Parameters<typeof afterJackpot>[1];
  expect(afterJackpot(game, played).balls.map(({ dropped }) => dropped)).toEqual([true, true, true, true]);
});

test('a server that goes on listing its jackpot balls has none left when it plays none', () => {
  const game = { balls: [] } as unknown as PachinkoGameModel;
  const totalRewards = [skuOf(SkuId.PACHINKO_INTERNAL_JACKPOT_BALLS, 3), skuOf(SkuId.COINS, 500)];
  const after = (...balls: (typeof record)[]) =>
    afterJackpot(game, { totalRewards, balls } as unknown as Parameters<typeof afterJackpot>[1]);
  expect([after(record), after()].map(wonJackpotBalls)).toEqual([3, 0]);
});

const preview = (balls: number, type = 'jackpot') => ({
  boardId: '7',
  pins: [{ type, rewards: [skuOf(SkuId.PACHINKO_INTERNAL_JACKPOT_BALLS, balls)] }],
});
test.each([
  { previews: [preview(5), preview(5), preview(8)], asked: { jackpotBalls: 5, jackpotBallsExtra: 3, hasUpgrade: true } },
  { previews: [preview(4)], asked: { boardId: '7', jackpotBalls: 4, jackpotBallsExtra: 0, hasUpgrade: false } },
  { previews: [preview(4, '2')], asked: { jackpotBalls: 4 } },
  { previews: [preview(4, 'JACKPOT')], asked: { jackpotBalls: 0 } },
  { previews: [], asked: { boardId: '', jackpotBalls: 0 } },
])('the question about a board tells $asked', ({ previews, asked }) => expect(playOrPostponeModel(previews)).toMatchObject(asked));

test('jackpot balls that were won join the game, and nothing else does', () => {
  const game = (...wonRewards: ReturnType<typeof skuOf>[]) => ({ balls: [], wonRewards }) as unknown as PachinkoGameModel;
  const jackpot = (balls: number) => skuOf(SkuId.PACHINKO_INTERNAL_JACKPOT_BALLS, balls);
  expect([game(jackpot(2), jackpot(3)), game(skuOf(SkuId.GEMS, 9))].map((one) => addWonBalls(one).balls.length)).toEqual([5, 0]);
});

test.each([
  [0, 3, true],
  [4, 7, true],
  [3, 5, false],
  [6, 9, false],
  [0, 0, false],
])('golden pegs from %i to %i: other paths or the first ones? %s', (before, now, isUpdated) =>
  expect(isBlazeBoltsCountUpdated(before, now)).toBe(isUpdated),
);

test('small texts', () => {
  expect([1.5, 2, 1.256].map(multiplierText)).toEqual(['X1.5', 'X2', 'X1.26']);
  expect(['GOLD', 'gold'].map(toBucketType)).toEqual(['GOLD', 'DEFAULT']);
});

test('previews are known by equal data, and only all of them together', () => {
  const cache = new PreviewBatchCache();
  const [one, two] = [{ gameId: 'one' }, { gameId: 'two' }] as unknown as PachinkoGameModel[];
  const ask = (...data: SkuData[]) => cache.tryGet({ requests: data.map((skuData) => ({ skuData })) })?.map(({ gameId }) => gameId);
  cache.add({ requests: [{ skuData: { boardId: 1, balls: 2 } }, { skuData: { boardId: 2 } }] }, [one!, two!]);
  expect([ask({ boardId: 2 }, { balls: 2, boardId: 1 }), ask({ boardId: 2 }, { boardId: 3 }), ask()]).toEqual([
    ['two', 'one'],
    undefined,
    undefined,
  ]);
  cache.clear();
  expect(ask({ boardId: 2 })).toBeUndefined();
});

test('a path twice as large takes the same time', () => {
  const drop = { from: { x: 2, y: -40 }, to: { x: 10, y: 40 } };
  const [small, large] = [straightPath(drop, 3), scalePath(straightPath(drop, 3), 2)];
  const end = (path: typeof small) => path.path.at(-1)!;
  expect([large.gravity, end(large).position, end(large).time]).toEqual([2 * small.gravity, { x: 20, y: 80 }, end(small).time]);
});

/** Lets one ball fall, and tells what it meets. */
function fall(path: ReturnType<typeof straightPath>) {
  const node = new SceneNode(blankGame());
  const met: string[] = [];
  const action = start(
    playPaths([{ node, path }], (_, { entryPoint: { type, id } }) => met.push(`${type} ${id}`)),
    { report() {} },
  );
  let frames = 0;
  while (action.tick(16) === false && frames < 1000) frames++;
  return { met, x: node.x, y: node.y, ms: frames * 16 };
}

test('a ball falls as the server says: over its pins into its bucket, or straight where no path does so', () => {
  const config = pathsOf('regular', false);
  const [one] = config.balls;
  const ids = one!.path.map(({ pinId }) => pinId).filter((id) => id >= 0);
  const ball = buildBall({
    ...record,
    bucketIndex: one!.bucketIndex,
    pins: [...new Set(ids)].map((id) => ({ id, hits: ids.filter((other) => other === id).length })),
  });
  const drop = { from: { x: -40, y: -47 }, to: { x: 7, y: 49 } };
  const way = fall(ballPath(config, one!.socket, ball, [], drop));
  expect(way.met.filter((met) => /^Pin \d/.test(met))).toEqual(ids.map((id) => `Pin ${id}`));
  expect([way.met.at(-1), way.y]).toEqual([`Bucket ${ball.bucketIndex}`, 49]);

  for (const lacking of [undefined, { balls: [], jackpotBalls: [] }])
    expect(fall(ballPath(lacking, 0, ball, [], drop))).toMatchObject({ met: ['Pin -1', `Bucket ${ball.bucketIndex}`], x: 7, y: 49 });
});
