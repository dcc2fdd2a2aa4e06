import { own, ownLike, type Spin } from '../../machine/answer.ts';
import { tierOf, usualTiers } from '../../machine/kit/jackpots.ts';
import { cellKey } from '../../machine/wire/forms.ts';
import { type Field, flag, int, list, maybe, num, reader, text } from '../../runtime/record.ts';

/**
 * What each kind of ball does: it multiplies the win of its spin, turns symbols wild, or comes closer to a jackpot. A plain
 * one is only fired.
 */
export const ballTypes = ['PLAIN', 'MULTIPLIER', 'WILD', 'BOMB'] as const;
export type BallType = (typeof ballTypes)[number];
export const cannonBallTypeToStatePrefixMap: Readonly<Record<BallType, string>> = {
  PLAIN: 'plain_',
  MULTIPLIER: 'multiplier_',
  WILD: 'wild_',
  BOMB: 'bomb_',
};

/** So many bombs blow a jackpot open. */
export const bombsNeeded: Readonly<Record<string, number>> = { mini: 2, minor: 3, major: 4, grand: 5 };

export interface CannonBall {
  readonly type: BallType;
  readonly value: number;
}
const toldType = reader({ type: text, value: num });
/** One that this game doesn't know, but has a number above 1, can only multiply. */
const ball: Field<CannonBall> = (raw, at) => {
  const { type, value } = toldType(raw, at);
  return { type: ballTypes.find((each) => each === type.toUpperCase()) ?? (value > 1 ? 'MULTIPLIER' : 'PLAIN'), value };
};

const toldStock = ownLike('cannonBallStock', ['stock', 'totalSize'], maybe({ stock: list(ball), size: int, totalSize: int }));
const toldBall = own('appliedCannonball', maybe(ball));
const isListOfCells = (told: unknown) =>
  Array.isArray(told) && told.length > 0 && told.every((each) => /^(F_\d+_)?P_\d+_\d+$/.test(String(each)));
const toldHits = ownLike('cannonBallReplacements', isListOfCells, list(cellKey));
const toldWin = ownLike('cannonBallWin', ['base', 'ballApplied'], maybe({ base: num, ballApplied: num }));
const toldProgress = ownLike(
  'cannonBallJackpotProgress',
  ['jackpotId', 'progressValue'],
  list({ jackpotId: text, progressValue: int, isComplete: flag }),
);

export function cannonBallFeature(spin: Spin) {
  const isPlayed = spin.was === 'freeSpin';
  const last = spin.before && toldStock(spin.before);
  const before = last?.stock.slice(0, last.size || undefined);
  // Once the last ball is in the cannon, the empty stock may be left out.
  const stock = toldStock(spin) ?? (isPlayed && last ? { ...last, stock: [], size: 0 } : undefined);
  const orderedCannonBalls: readonly CannonBall[] = stock?.stock.slice(0, stock.size || undefined) ?? [];
  return {
    isActive: stock !== undefined,
    ballsCount: stock?.size ?? 0,
    totalBallsCount: stock?.totalSize ?? 0,
    orderedCannonBalls,
    /** The first one of the last stock, where the answer doesn't name it. */
    appliedCannonball: isPlayed && stock ? (toldBall(spin) ?? before?.[0]) : undefined,
    /** Those that this spin, or a gift after it, has added to the end of the stock. */
    newBalls: before ? orderedCannonBalls.slice(Math.max(0, before.length - Number(isPlayed))) : [],
    cannonBallJackpotProgress: toldProgress(spin).flatMap((each) => {
      const jackpotId = tierOf(each.jackpotId, { tiers: usualTiers, ids: {} });
      return jackpotId === undefined ? [] : { ...each, jackpotId };
    }),
  };
}
export type CannonBallFeature = ReturnType<typeof cannonBallFeature>;

/** Where a ball has turned symbols wild. The reels of the answer show them so already. */
export const hitCells = (spin: Spin): readonly string[] => toldHits(spin);

/** By how much a ball has multiplied the win of its spin, and what that was before. */
export function multipliedWin(spin: Spin) {
  const { appliedCannonball: applied } = cannonBallFeature(spin);
  if (applied?.type !== 'MULTIPLIER' || applied.value <= 1 || spin.win <= 0) return undefined;
  const { base = 0, ballApplied = 0 } = toldWin(spin) ?? {};
  const withoutBall = spin.win - (ballApplied - base);
  return {
    multiplier: applied.value,
    originalWin: ballApplied > base && withoutBall > 0 ? withoutBall : Math.round(spin.win / applied.value),
  };
}

/** Who comes back into a battle has won so much until then. */
export function withBattleWin(spin: Spin): Partial<Spin> {
  const initialWin = spin.was === 'start' && spin.next === 'freeSpin' ? (toldWin(spin)?.ballApplied ?? 0) : 0;
  return initialWin > 0 ? { total: Math.max(spin.total, initialWin), freeSpins: { ...spin.freeSpins, initialWin } } : {};
}
