import { int, list, num, type Of, or } from '../../../runtime/record.ts';

/** The booster of the super dash: it runs in stages, each with more points and an extra reward. */
export const SharpDasherState = {
  /** 0 when none runs. */
  stageLevel: int,
  stageMultiplier: num,
  /** A moment of the server's clock. */
  stageExpiration: or(num, 0),
  stages: list({ level: int, bundleId: int }),
  /** In the order of the stages. */
  multipliers: list(num),
};
export type SharpDasherState = Of<typeof SharpDasherState>;

/** A level that is on no list counts as the first one. */
export const stageIndexOf = ({ stages }: SharpDasherState, stageLevel: number): number =>
  Math.max(0, stages.findIndex(({ level }) => level === stageLevel)); // prettier-ignore
