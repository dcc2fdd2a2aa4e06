import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { getBonusInfo, type UserBonus } from '../../../store/user-bonuses/api.ts';
import { type ChaseConfiguration, type ChaseRecord, type PrizeType, prizeTypeOf, XHuntBonusInfo } from './server.ts';

const rewardStates = ['LOCKED', 'UNREACHED', 'REACHED', 'COLLECTED'] as const;
/** In the order in which a prize lives through them. `LOCKED` is one that belongs to the pass. */
export type XHuntRewardState = (typeof rewardStates)[number];

export interface ChasePrize {
  readonly type: PrizeType;
  readonly rewards: readonly Sku[];
  readonly rewardState: XHuntRewardState;
  /** It pays the prize, here or from the inbox, or has paid it. */
  readonly bonusId: string | undefined;
}
export interface ChaseMilestone {
  readonly stepsRequired: number;
  readonly hasPassed: boolean;
  readonly prizes: readonly ChasePrize[];
}
export interface XHuntChaseState extends Omit<ChaseConfiguration, 'milestones'> {
  readonly chaseId: string;
  readonly steps: number;
  readonly hasPass: boolean;
  /** A moment, which stays where it was first. */
  readonly endsAt: number;
  readonly milestones: readonly ChaseMilestone[];
}

export function buildChaseState(
  chaseId: string,
  { remainingTimeMs, milestones, ...chase }: ChaseRecord,
  configuration: ChaseConfiguration,
): XHuntChaseState {
  return {
    ...configuration,
    ...chase,
    chaseId,
    endsAt: clock.now() + Math.max(0, remainingTimeMs),
    milestones: milestones.map(({ stepsRequired }, i) => ({
      stepsRequired,
      hasPassed: chase.steps >= stepsRequired,
      prizes: (configuration.milestones[i]?.prizes ?? []).map((prize) => ({ ...prize, rewardState: 'UNREACHED', bonusId: undefined })),
    })),
  };
}

/** What is due is held by the server as a bonus, so a prize that is reached and has none is collected. */
function rewardStateOf(type: PrizeType, isReached: boolean, hasPass: boolean, bonus: UserBonus | undefined): XHuntRewardState {
  if (bonus) return 'REACHED';
  if (type === 'PASS' && !hasPass) return 'LOCKED';
  return isReached ? 'COLLECTED' : 'UNREACHED';
}

/** Finds out of the player's bonuses which prizes wait for them. */
export function updatePrizes(
  state: XHuntChaseState,
  { hasPass }: { readonly hasPass: boolean },
  bonuses: readonly UserBonus[],
): XHuntChaseState {
  const known = bonuses.flatMap((bonus) => {
    const info = getBonusInfo(bonus, XHuntBonusInfo);
    return info ? { bonus, ...info } : [];
  });
  return {
    ...state,
    hasPass,
    milestones: state.milestones.map((milestone) => ({
      ...milestone,
      prizes: milestone.prizes.map((prize) => {
        const found = known.find(({ step, type }) => step === milestone.stepsRequired && prizeTypeOf(type) === prize.type)?.bonus;
        return {
          ...prize,
          rewardState: rewardStateOf(prize.type, milestone.hasPassed, hasPass, found),
          bonusId: found?.bonusId ?? prize.bonusId,
        };
      }),
    })),
  };
}

export const withSteps = (state: XHuntChaseState, steps: number): XHuntChaseState => ({
  ...state,
  steps,
  milestones: state.milestones.map((milestone) => ({ ...milestone, hasPassed: steps >= milestone.stepsRequired })),
});

const further = (a: XHuntRewardState, b: XHuntRewardState) => (rewardStates.indexOf(a) > rewardStates.indexOf(b) ? a : b);

function mergePrizes(older: ChasePrize | undefined, newer: ChasePrize): ChasePrize {
  if (!older) return newer;
  const bonusId = newer.bonusId ?? older.bonusId;
  // A bonus may come a little later than the steps. One that has paid may still stand in a late answer.
  if (newer.rewardState === 'REACHED') return older.rewardState === 'COLLECTED' && older.bonusId === bonusId ? older : newer;
  return { ...newer, rewardState: further(older.rewardState, newer.rewardState), bonusId };
}

/** Answers and messages come late, twice or in another order: steps, pass and prizes never go back. */
export function mergeChases(older: XHuntChaseState | undefined, newer: XHuntChaseState | undefined): XHuntChaseState | undefined {
  if (!older || !newer) return newer;
  if (older.chaseId !== newer.chaseId) return older.endsAt > newer.endsAt && older.endsAt > clock.now() ? older : newer;
  const merged = {
    ...newer,
    endsAt: older.endsAt,
    hasPass: older.hasPass || newer.hasPass,
    milestones: newer.milestones.map((milestone, i) => ({
      ...milestone,
      prizes: milestone.prizes.map((prize, place) => mergePrizes(older.milestones[i]?.prizes[place], prize)),
    })),
  };
  return withSteps(merged, Math.max(older.steps, newer.steps));
}

interface XHuntPrizeCounts {
  readonly total: number;
  readonly collected: number;
  readonly uncollected: number;
}
/** Those that need a pass which the player doesn't have are not counted. */
export function countPrizes({ milestones }: Pick<XHuntChaseState, 'milestones'>): XHuntPrizeCounts {
  const states = milestones.flatMap(({ prizes }) => prizes.map(({ rewardState }) => rewardState));
  const count = (...wanted: XHuntRewardState[]) => states.filter((state) => wanted.includes(state)).length;
  return { total: count('REACHED', 'UNREACHED', 'COLLECTED'), collected: count('COLLECTED'), uncollected: count('REACHED') };
}

/** What the pass brings at the stops that the player has reached, and at those ahead, the last of which is `stepsLeft` away. */
export function passPrizes({ milestones, steps }: Pick<XHuntChaseState, 'milestones' | 'steps'>) {
  const prizesAt = (hasPassed: boolean): Sku[] =>
    milestones
      .filter((milestone) => milestone.hasPassed === hasPassed)
      .flatMap(({ prizes }) => prizes.flatMap(({ type, rewards }) => (type === 'PASS' ? rewards : [])));
  const stepsLeft = Math.max(0, ...milestones.map(({ stepsRequired }) => stepsRequired - steps));
  return { reached: prizesAt(true), ahead: prizesAt(false), stepsLeft };
}

/** How far the player is on the way from the milestone before this one, from 0 to 1. */
export function wayTo({ milestones, steps }: Pick<XHuntChaseState, 'milestones' | 'steps'>, index: number): number {
  const [from, to] = [milestones[index - 1]?.stepsRequired ?? 0, milestones[index]!.stepsRequired];
  return clamp((steps - from) / Math.max(1, to - from), 0, 1);
}
