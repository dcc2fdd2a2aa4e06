import { areaOf, cellOf, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { feature } from '../../machine/machine.ts';
import { add, flight, play, remove, replaceIcon, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import {
  bombsNeeded,
  type CannonBall,
  type CannonBallFeature,
  cannonBallFeature,
  cannonBallTypeToStatePrefixMap as prefixOf,
  hitCells,
} from './cannon-balls.ts';

/** It lands in a battle and brings one more ball. */
export const keg = 12;

export const configuration = {
  ballInCannonNodeId: 'ball_in_cannon',
  cannonNodeId: 'cannon',
  topPanelNodeId: 'cannon_deck',
  topPanelUnlockState: 'unlock',
  topPanelUnlockStaticState: 'unlock_static',
  iconStaticRootNodeId: 'stock',
  cannonBallStockSize: 4,
  cannonBallStockSizeWithHidden: 5,
  stockIconStaticPrefix: 'lying',
  stockIconAnimPrefix: 'rolling',
  totalStockCountNodeId: 'stock_total',
  totalStockCountText1NodeId: 'txt_stock_total',
  counterFinalState: 'final',
  closeJackpotPopupDelay: 250,
} as const;
const {
  ballInCannonNodeId,
  cannonNodeId,
  topPanelNodeId,
  iconStaticRootNodeId,
  cannonBallStockSize,
  cannonBallStockSizeWithHidden,
  stockIconStaticPrefix,
  stockIconAnimPrefix,
  totalStockCountNodeId,
  totalStockCountText1NodeId,
} = configuration;
export const stockItemStorage = (prefix: string, slot: number): string => `${prefix}_ball_${slot}`;
export const stockItemTextStorage = (prefix: string, slot: number): string => `${prefix}_txt_${slot}`;
export const jackpotProgressRootNode = (tier: string): string => `jackpot_progress_${tier}`;
export const [flyingBall, flyingKeg, explosion] = [
  'slot/cannon/ball.object',
  'slot/cannon/keg.object',
  'slot/cannon/explosion.object',
] as const;

const tiers = Object.keys(bombsNeeded);

const changeBall = (ball: CannonBall, slot: number, prefix: string, suffix: 'static' | 'show', isAwaited = false): Step<Slot> => [
  ball.type === 'MULTIPLIER' && setText(stockItemTextStorage(prefix, slot), `x${ball.value}`),
  (isAwaited ? play : set)(stockItemStorage(prefix, slot), prefixOf[ball.type] + suffix),
];
const inSlots = (balls: readonly CannonBall[], count: number, step: (ball: CannonBall, slot: number) => Step<Slot>): Step<Slot> =>
  par(...balls.slice(0, count).map(step));

const revealBalls = (balls: readonly CannonBall[]) =>
  inSlots(balls, cannonBallStockSizeWithHidden, (ball, slot) => changeBall(ball, slot, stockIconAnimPrefix, 'static'));
const rollBalls = (balls: readonly CannonBall[]) =>
  inSlots(balls, cannonBallStockSizeWithHidden, (_, slot) => play(stockItemStorage(stockIconAnimPrefix, slot), slot ? 'roll' : 'load'));
const hideBalls = (balls: readonly CannonBall[]) =>
  inSlots(balls, cannonBallStockSizeWithHidden, (_, slot) => set(stockItemStorage(stockIconAnimPrefix, slot), 'default'));
const recoverBalls = (balls: readonly CannonBall[]) =>
  inSlots(balls, cannonBallStockSize, (ball, slot) => changeBall(ball, slot, stockIconStaticPrefix, 'show', true));
/** The stock moves up by one. */
const moveUp = (balls: readonly CannonBall[], count: number): Step<Slot> => [
  count <= cannonBallStockSize && set(stockItemStorage(stockIconStaticPrefix, count - 1), 'default'),
  inSlots(balls.slice(1), cannonBallStockSize, (ball, slot) => changeBall(ball, slot, stockIconStaticPrefix, 'static')),
];

const updateCounter = (count: number, isFinal = false): Step<Slot> => [
  set(totalStockCountNodeId, 'default'),
  setText(totalStockCountText1NodeId, count),
  isFinal
    ? [play(totalStockCountNodeId, configuration.counterFinalState), set(totalStockCountNodeId, 'static')]
    : play(totalStockCountNodeId, 'anim'),
];

const openDeck: Step<Slot> = [
  play(topPanelNodeId, configuration.topPanelUnlockState),
  set(topPanelNodeId, configuration.topPanelUnlockStaticState),
  set(iconStaticRootNodeId, 'static'),
];
/** One that has been blown open begins anew. */
const bombsIn = ({ cannonBallJackpotProgress: told }: CannonBallFeature, tier: string): number =>
  told.find(({ jackpotId, isComplete }) => jackpotId === tier && !isComplete)?.progressValue ?? 0;
/** How many more it takes, only the server knows. */
const writeBombs = (tier: string, bombs: number) => setText(`${jackpotProgressRootNode(tier)}.bombs`, bombs);
const showProgress = (tier: string, bombs: number) => [
  writeBombs(tier, bombs),
  set(jackpotProgressRootNode(tier), bombs > 0 ? 'hit' : 'static'),
];
const allProgress = (data: CannonBallFeature) => tiers.map((tier) => showProgress(tier, bombsIn(data, tier)));

const startFeature = (data: CannonBallFeature): Step<Slot> => [
  par(allProgress(data), openDeck),
  par(recoverBalls(data.orderedCannonBalls), updateCounter(data.ballsCount)),
];
const recoverFeature = (data: CannonBallFeature): Step<Slot> => [
  openDeck,
  set(totalStockCountNodeId, 'static'),
  setText(totalStockCountText1NodeId, data.ballsCount),
  par(recoverBalls(data.orderedCannonBalls), allProgress(data)),
];
const endFeature: Step<Slot> = [
  tiers.map((tier) => [writeBombs(tier, 0), set(jackpotProgressRootNode(tier), 'default')]),
  Array.from({ length: cannonBallStockSize }, (_, slot) => set(stockItemStorage(stockIconStaticPrefix, slot), 'default')),
  set(iconStaticRootNodeId, 'default'),
  set(ballInCannonNodeId, 'default'),
  set(topPanelNodeId, 'default'),
];

/** The first ball of the stock rolls into the cannon while the reels spin. */
const activateCannonBall = ({ orderedCannonBalls: balls, ballsCount }: CannonBallFeature): Step<Slot> => {
  const [first] = balls;
  return (
    first && [
      set(ballInCannonNodeId, `${prefixOf[first.type]}static`), // where it shows only when the ball has rolled there
      revealBalls(balls),
      moveUp(balls, ballsCount),
      rollBalls(balls),
      hideBalls(balls),
      updateCounter(ballsCount - 1, ballsCount === 1),
    ]
  );
};

const showNewBalls = ({ newBalls, orderedCannonBalls, ballsCount }: CannonBallFeature): Step<Slot> => {
  const firstNew = orderedCannonBalls.length - newBalls.length;
  return par(
    updateCounter(ballsCount),
    ...newBalls.map((ball, i) => firstNew + i < cannonBallStockSize && changeBall(ball, firstNew + i, stockIconStaticPrefix, 'show', true)),
  );
};
const addExtraBallToStock = (spin: Spin, data: CannonBallFeature): Step<Slot> => {
  const kegs = cells(spin, keg).map(keyOf);
  return data.newBalls.length > 0 && [flyCopies(kegs, totalStockCountNodeId, { scene: flyingKeg, during: 'roll' }), showNewBalls(data)];
};

const strike = (on: string, then?: Step<Slot>): Step<Slot> => {
  const as = `explosion_${on}`;
  return [add(explosion, { as, on }), par(play(as, 'show'), [wait(140), then]), remove(as)];
};

const fire = ({ type, value }: CannonBall, to: string, delay = 0): Step<Slot> => [
  wait(delay),
  flight(flyingBall, {
    from: cannonNodeId,
    to,
    ms: 420,
    bow: 0.12,
    texts: { ball: { state: `${prefixOf[type]}static` }, txt_value: type === 'MULTIPLIER' ? `x${value}` : '' },
    during: 'fly',
  }),
];

const playActiveCannonBall = (spin: Spin, { appliedCannonball: ball, cannonBallJackpotProgress }: CannonBallFeature): Step<Slot> => {
  if (!ball) return undefined;
  const middle = areaOf(columnsIn(spin).flat());
  const hits = hitCells(spin);
  const hitMiddle = () => [fire(ball, middle), strike(middle)];
  const hit = {
    PLAIN: hitMiddle,
    MULTIPLIER: hitMiddle,
    WILD: () =>
      par(
        ...hits.map((cell, i) => [
          fire(ball, cell, 130 * i),
          strike(cell, replaceIcon(cellOf(cell), spin.fields[0]![cellOf(cell).reel]![cellOf(cell).line]!)),
        ]),
      ),
    BOMB: () => {
      const before = cannonBallFeature(spin.before ?? spin);
      const grown = cannonBallJackpotProgress.filter(({ jackpotId, progressValue }) => progressValue > bombsIn(before, jackpotId));
      return grown.map(({ jackpotId: tier, progressValue }) => [
        fire(ball, jackpotProgressRootNode(tier)),
        showProgress(tier, progressValue),
        play(`jackpot_${tier}`, 'fed'),
      ]);
    },
  } satisfies Record<CannonBall['type'], () => Step<Slot>>;
  return [set(ballInCannonNodeId, 'default'), play(cannonNodeId, 'fire'), hit[ball.type]()];
};

const resetJackpotProgression = ({ cannonBallJackpotProgress }: CannonBallFeature): Step<Slot> =>
  cannonBallJackpotProgress
    .filter(({ isComplete }) => isComplete)
    .map(({ jackpotId }) => {
      const node = jackpotProgressRootNode(jackpotId);
      return [
        wait(configuration.closeJackpotPopupDelay),
        play(node, 'hide'),
        writeBombs(jackpotId, 0),
        set(node, 'default'),
        set(node, 'static'),
      ];
    });

/** Free spins are a battle: each fires one ball of the stock at the reels. List it after them. */
export const cannon = feature({
  model: (spin) => ({ spin, data: cannonBallFeature(spin) }),
  play: {
    freeSpinsBegin: ({ spin, data }) => data.isActive && spin.freeSpins.first && startFeature(data),
    freeSpinsRestore: ({ data }) => data.isActive && recoverFeature(data),
    scatterToFreeSpinTriggered: ({ data }) => data.isActive && showNewBalls(data), // a gift has brought more free spins
    duringReelsStart: ({ spin, data }) => data.isActive && spin.next === 'freeSpin' && activateCannonBall(data),
    afterReelsStop: ({ spin, data }) =>
      data.isActive && spin.was === 'freeSpin' && [addExtraBallToStock(spin, data), playActiveCannonBall(spin, data)],
    afterWinLines: ({ spin, data }) => data.isActive && spin.was === 'freeSpin' && resetJackpotProgression(data),
    freeSpinsEnd: () => endFeature,
  },
  takes: [keg],
  brings: { pictures: { [keg]: '552-keg' } },
});
