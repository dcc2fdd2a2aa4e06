import { defined } from '../../../runtime/defined.ts';
import { range, shareOf } from '../../../runtime/numbers.ts';
import { hasAmount, type Sku } from '../../../store/rewards/api.ts';
import type { LavaMission, LavaRace, LavaState } from './server.ts';

export const currentMission = ({ missions, currentIndex }: Pick<LavaState, 'missions' | 'currentIndex'>): LavaMission | undefined =>
  missions.find(({ index }) => index === currentIndex);

/** Whoever is on a mission races. Without one they have yet to join, or have done them all. */
export function buildState({ status, currentMission, ...race }: LavaRace): LavaState {
  const isDone = race.missions.length > 0 && race.missions.every((mission) => progressOf(mission) === 1);
  const told = currentMission ? 'RACING' : isDone ? 'FINISHED' : 'OPEN';
  return { ...race, status: status ?? told, currentIndex: currentMission?.index ?? -1 };
}

/** What a race that is over has brought, and the player has yet to take. */
export const hasPrizes = ({ status, collected }: Pick<LavaState, 'status' | 'collected'>): boolean =>
  status === 'FINISHED' || (status === 'FALLEN' && collected.length > 0);

/** From 0 to 1. */
export const progressOf = ({ progress, target }: Pick<LavaMission, 'progress' | 'target'>): number => shareOf(progress, target);

/** What the missions after this one bring, with one entry for each kind of item. */
export function rewardsAhead({ missions, currentIndex }: Pick<LavaState, 'missions' | 'currentIndex'>): Sku[] {
  const merged = new Map<string, Sku>();
  for (const sku of missions.slice(Math.max(0, currentIndex) + 1).flatMap(({ rewards }) => rewards)) {
    const held = merged.get(sku.skuId);
    if (!held) merged.set(sku.skuId, sku);
    else if (hasAmount(held)) {
      const { subSkuId, presentationId, assetId } = sku.skuData;
      const amount = (held.skuData.amount ?? 0) + (sku.skuData.amount ?? 0);
      merged.set(sku.skuId, { skuId: sku.skuId, skuData: { amount, ...defined({ subSkuId, presentationId, assetId }) } });
    }
  }
  return [...merged.values()];
}

type MilestoneStatus = 'done' | 'now' | 'ahead';
export const milestoneStatus = (
  { status, currentIndex }: Pick<LavaState, 'status' | 'currentIndex'>,
  { index }: LavaMission,
): MilestoneStatus =>
  status === 'FINISHED' || index < currentIndex ? 'done' : index === currentIndex && status !== 'OPEN' ? 'now' : 'ahead';

export interface LadderLayout {
  readonly missionLayout: string;
  readonly missions: readonly { readonly offset: number }[];
}
/** How far from the middle the stone of each mission lies: on one wave across the ladder, or where the operators have put them, in half widths. */
export function missionOffsets(width: number, count: number, { missionLayout, missions }: LadderLayout): number[] {
  const half = width / 2;
  if (missionLayout !== 'auto') return range(count).map((k) => half * (missions[k]?.offset ?? 0));
  const step = (2 * Math.PI) / count;
  return range(count)
    .map((k) => half * Math.sin(Math.PI + k * step))
    .reverse();
}
