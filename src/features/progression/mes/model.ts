import { shareOf } from '../../../runtime/numbers.ts';
import { endsIn, flag, int, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

const cycleStatus = oneOf('LOCKED', 'ACTIVE', 'PENDING_COMPLETE', 'AVAILABLE', 'COMPLETED');
/** Only those that are done or closed have names that servers must use. */
const milestoneStatus = oneOf('ACTIVE', 'LOCKED', 'COMPLETED');
const rewardStatus = oneOf('LOCKED', 'AVAILABLE', 'CLAIMED');
/** What is neither to be had nor known is behind the player, if its milestone is. */
const milestoneRewardStatus = oneOf('CLAIMED', 'LOCKED', 'AVAILABLE');

/** A mission that brings tokens. */
const EnergySourceConfig = {
  id: must(text),
  /** Only what happens in this machine counts. */
  machineId: maybe(int),
  appendInAnyGame: flag,
  /** Where the server has words of its own for it. */
  description: text,
  /** What it counts, and how much of it. */
  type: text,
  target: num,
  /** The tokens that it earns. */
  energy: int,
};
const EnergySource = { ...EnergySourceConfig, progress: num };
export type EnergySource = Of<typeof EnergySource>;

/** Of a milestone that names none. */
const usualPrice = 100;

const Skus = { skus: list(Sku) };
export const MesConfig = {
  energyType: must(text),
  expirationTime: endsIn,
  /** The dynamic asset with the event's art and texts; empty where it has none. */
  assetId: text,
  energySources: list(EnergySourceConfig),
  cycles: list({ id: must(int), reward: maybe(Skus), milestones: list({ id: must(int), energyPrice: or(num, usualPrice), reward: Skus }) }),
};
export type MesConfig = Of<typeof MesConfig>;

const CycleRecord = {
  id: must(int),
  status: cycleStatus,
  milestones: list({ id: must(int), status: milestoneStatus, energyPrice: maybe(num), reward: maybe({ status: milestoneRewardStatus }) }),
  reward: maybe({ status: rewardStatus }),
};
export const MesRecord = {
  energyBalance: num,
  energySources: list({ id: must(text), progress: num }),
  cycles: list(CycleRecord),
};
export type MesRecord = Of<typeof MesRecord>;

/** Tokens that a mission has just earned. */
export const MesUpdateRecord = {
  energyType: must(text),
  energyDelta: num,
  energyBalance: num,
  missionId: text,
  /** Whole, since a mission that is done may ask for more; none where they stay as they are. */
  energySources: list(EnergySource),
  cycles: list(CycleRecord),
};

interface MesMilestone {
  readonly config: MesConfig['cycles'][number]['milestones'][number];
  readonly status: MesRecord['cycles'][number]['milestones'][number]['status'];
  readonly rewardStatus: 'LOCKED' | 'AVAILABLE' | 'CLAIMED' | undefined;
}
interface MesCycle {
  readonly config: MesConfig['cycles'][number];
  readonly status: MesRecord['cycles'][number]['status'];
  readonly milestones: readonly MesMilestone[];
  readonly reward: { readonly config: Of<typeof Skus>; readonly status: 'LOCKED' | 'AVAILABLE' | 'CLAIMED' } | undefined;
}
export interface MesState {
  readonly config: MesConfig;
  readonly energyBalance: number;
  readonly energySources: readonly EnergySource[];
  readonly cycles: readonly MesCycle[];
}

export function buildState(config: MesConfig, { energyBalance, energySources, cycles }: MesRecord): MesState {
  const find = <T extends { readonly id: number }>(kind: string, all: readonly T[], id: number): T => {
    const known = all.find((one) => one.id === id);
    if (!known) throw new Error(`Can't find ${kind} config ${id}`);
    return known;
  };
  return {
    config,
    energyBalance,
    energySources: energySources.flatMap((one) => {
      const known = config.energySources.find(({ id }) => id === one.id);
      return known ? { ...known, ...one } : [];
    }),
    cycles: cycles.map(({ id, status, milestones, reward }) => {
      const cycle = find('cycle', config.cycles, id);
      return {
        config: cycle,
        status,
        milestones: milestones.map((one) => ({
          config: find('milestone', cycle.milestones, one.id),
          status: one.status,
          rewardStatus: one.reward?.status === 'CLAIMED' && one.status !== 'COMPLETED' ? 'LOCKED' : one.reward?.status,
        })),
        reward: reward && cycle.reward && { config: cycle.reward, status: reward.status },
      };
    }),
  };
}

/** The one that runs, before one that waits for its end, before one that can begin. */
export const currentOf = <T extends { readonly status: string }>(cycles: readonly T[]): T | undefined =>
  (['ACTIVE', 'PENDING_COMPLETE', 'AVAILABLE'] as const).flatMap((status) => cycles.find((cycle) => cycle.status === status) ?? [])[0];

export interface MesUpdate {
  readonly energyDelta: number;
  readonly energyBalance: number;
  readonly missionId: string;
  readonly milestones: readonly {
    readonly id: number;
    readonly status: MesMilestone['status'];
    /** Where it has changed. */
    readonly energyPrice: number | undefined;
  }[];
  /** Nothing where the missions stay as they are. */
  readonly energySources: readonly EnergySource[] | undefined;
}

export const readUpdate = (record: Of<typeof MesUpdateRecord>): MesUpdate => ({
  energyDelta: record.energyDelta,
  energyBalance: record.energyBalance,
  missionId: record.missionId,
  milestones: (currentOf(record.cycles)?.milestones ?? []).toSorted((a, b) => a.id - b.id),
  energySources: record.energySources.length > 0 ? record.energySources : undefined,
});

export const updated = (state: MesState, { energyBalance, energySources, milestones }: MesUpdate): MesState => ({
  ...state,
  energyBalance,
  energySources: energySources ?? state.energySources,
  cycles: state.cycles.map((cycle) => ({
    ...cycle,
    milestones: cycle.milestones.map((one) => {
      const change = milestones.find(({ id }) => id === one.config.id);
      if (!change) return one;
      const { status, energyPrice = one.config.energyPrice } = change;
      return { ...one, status, config: { ...one.config, energyPrice } };
    }),
  })),
});

/** What the missions ask for, whatever their progress. */
export const requirementsOf = (missions: readonly EnergySource[]): string =>
  missions.map(({ id, type, target, machineId = '' }) => `${id} ${type} ${target} ${machineId}`).join();

/** The one that the next tokens are for. */
export function nextMilestone({ cycles }: MesState): MesMilestone | undefined {
  const milestones = currentOf(cycles)?.milestones ?? [];
  return milestones.find(({ status }) => status === 'ACTIVE') ?? milestones.find(({ status }) => status === 'LOCKED');
}

/** The tokens on the way to the next milestone. */
export function widgetProgress(state: MesState) {
  const { energyBalance } = state;
  const price = nextMilestone(state)?.config.energyPrice ?? usualPrice;
  return {
    progress: shareOf(energyBalance, price),
    progressText: `${energyBalance}/${price}`,
    currentEnergy: energyBalance,
    targetEnergy: price,
  };
}

/** Which milestone the player is working for, such as 3/5. Nothing between two cycles. */
export function cycleProgression({ cycles }: MesState): string | undefined {
  const milestones = currentOf(cycles)?.milestones;
  if (!milestones) return undefined;
  const completed = milestones.filter(({ status }) => status === 'COMPLETED').length;
  return `${Math.min(completed + 1, milestones.length)}/${milestones.length}`;
}

export const claimable = ({ cycles }: MesState): readonly MesMilestone[] =>
  currentOf(cycles)?.milestones.filter(({ rewardStatus }) => rewardStatus === 'AVAILABLE') ?? [];
