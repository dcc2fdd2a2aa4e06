import { flag, int, list, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** In the order in which a mission goes through them. `FINISHED`: its prize is claimed. */
const statuses = ['NOT_STARTED', 'IN_PROGRESS', 'COMPLETED', 'FINISHED'] as const;

export const MissionProgress = { uniqueId: must(text), progress: num, status: oneOf(...statuses) };
export type MissionProgress = Of<typeof MissionProgress>;

export const Mission = {
  ...MissionProgress,
  type: text,
  target: must(num),
  description: text,
  /** Its prize can be claimed while the event is locked. */
  isFree: flag,
  rewards: list(Sku),
};
export type Mission = Of<typeof Mission>;

/** What has changed in an event. */
export const Update = { eventId: must(int), isLocked: flag, missions: list(MissionProgress) };
export type Update = Of<typeof Update>;

export interface PrizeCrazeState {
  readonly eventId: number;
  readonly endsAt: number;
  readonly isLocked: boolean;
  /** The dynamic asset with the season's art; empty where it has none. */
  readonly assetId: string;
  readonly missions: readonly Mission[];
}

/** No event runs. */
export const EMPTY: PrizeCrazeState = { eventId: -1, endsAt: 0, isLocked: false, assetId: '', missions: [] };
export const isEmpty = (state: PrizeCrazeState): boolean => state === EMPTY;

export const isMissionCompleted = ({ status }: Mission): boolean => status === 'COMPLETED' || status === 'FINISHED';
export const isMissionLocked = (state: PrizeCrazeState, { isFree }: Mission): boolean => state.isLocked && !isFree;

export const areAllMissionsCompleted = (state: PrizeCrazeState): boolean => !isEmpty(state) && state.missions.every(isMissionCompleted);
const areAllMissionsClaimed = (state: PrizeCrazeState): boolean =>
  !isEmpty(state) && state.missions.every(({ status }) => status === 'FINISHED');
/** Nothing is left to do: the event has expired, or every prize is claimed. */
export const isTerminal = (state: PrizeCrazeState): boolean => isEmpty(state) || areAllMissionsClaimed(state);

export const getFirstMissionInProgress = ({ missions }: PrizeCrazeState): Mission | undefined =>
  missions.find(({ status }) => status === 'IN_PROGRESS');

const unclaimed = ({ missions }: PrizeCrazeState) => missions.filter(({ status }) => status === 'COMPLETED');
export const claimable = (state: PrizeCrazeState): Mission[] => unclaimed(state).filter((mission) => !isMissionLocked(state, mission));
export const firstLockedClaimableId = (state: PrizeCrazeState): string | undefined =>
  unclaimed(state).find((mission) => isMissionLocked(state, mission))?.uniqueId;

/** Progress, statuses and the lock only move on, so news that comes late or twice does no harm. */
export function advanced(
  state: PrizeCrazeState,
  update: Pick<PrizeCrazeState, 'eventId' | 'isLocked'> & { missions: readonly MissionProgress[] },
): PrizeCrazeState {
  if (isEmpty(state) || state.eventId !== update.eventId) return state;
  const missions = state.missions.map((mission) => {
    const { progress, status } = update.missions.find(({ uniqueId }) => uniqueId === mission.uniqueId) ?? mission;
    const isFurther = statuses.indexOf(status) > statuses.indexOf(mission.status);
    return { ...mission, progress: Math.max(progress, mission.progress), status: isFurther ? status : mission.status };
  });
  return { ...state, isLocked: state.isLocked && update.isLocked, missions };
}

export const missionText = ({ uniqueId, type, progress, target, status }: Mission): string =>
  `${uniqueId}: ${type} ${progress}/${target}, ${status}`;
