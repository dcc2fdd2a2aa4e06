import { clock } from '../../../../runtime/clock.ts';
import { minutes } from '../../../../runtime/durations.ts';
import { int, list, maybe, moment, num, type Of, text } from '../../../../runtime/record.ts';

/** The booster of the super dash: it runs in stages, each with more points and an extra reward. */
export const SharpDasherState = {
  /** 0 when none runs. */
  stageLevel: int,
  stageMultiplier: num,
  /** A moment of the server's clock. */
  stageExpiration: moment,
  /** Until then, more time can be bought for a stage that is over. Without it the booster ends with its stage. */
  boosterExpiration: maybe(moment),
  stages: list({ level: int, bundleId: int }),
  /** In the order of the stages. */
  multipliers: list(num),
  /** Of the operators' logo; the game has one of its own. */
  assetId: text,
};
export type SharpDasherState = Of<typeof SharpDasherState>;

/** From then on a stage is running out. */
export const STAGE_EXPIRATION_THRESHOLD_MS = minutes(30);

/** A level that is on no list counts as the first one. */
export const stageIndexOf = ({ stages }: Pick<SharpDasherState, 'stages'>, stageLevel: number): number =>
  Math.max(
    0,
    stages.findIndex(({ level }) => level === stageLevel),
  );

type Stage = Pick<SharpDasherState, 'stageLevel' | 'stageExpiration' | 'boosterExpiration'>;
export const boosterEnd = ({ boosterExpiration, stageExpiration }: Omit<Stage, 'stageLevel'>): number =>
  boosterExpiration ?? stageExpiration;
/** A stage is running. */
export const isSharpDasherActive = ({ stageLevel, stageExpiration }: Stage): boolean => stageLevel > 0 && stageExpiration > clock.now();
/** The stage is over, and the player may still buy more time for it. */
export const isStageBoosterTimesUp = (state: Stage): boolean =>
  state.stageLevel > 0 && !isSharpDasherActive(state) && boosterEnd(state) > clock.now();

/** The moment at which the answer to the next of those questions changes. */
export const nextTurn = (state: Stage): number =>
  (state.stageLevel > 0 ? [state.stageExpiration, boosterEnd(state)] : []).find((end) => end > clock.now()) ?? Infinity;

/** What the next stage adds to the rewards; 0 when it adds nothing, or there is none. */
export const nextStageBundleId = ({ stages, stageLevel }: Pick<SharpDasherState, 'stages' | 'stageLevel'>): number =>
  stages.find(({ level }) => level > stageLevel)?.bundleId ?? 0;
