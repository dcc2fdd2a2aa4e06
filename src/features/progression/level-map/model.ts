import { Category, logger } from '../../../runtime/log.ts';
import { anything, BadData, type Field, int, list, must, num, type Of, record, text } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { Sku } from '../../../store/rewards/api.ts';

const log = logger('LevelMap', Category.FEATURE);

/** What a milestone brings, and how it travels. */
export const rewardTypes = {
  OPEN_MACHINES: 'open_machines',
  DIDOROVO: 'didorovo',
  COINS: 'coins',
  OPEN_PIGGY: 'open_piggy',
  FREE_PIGGY: 'free_piggy',
  OPEN_ALBUM: 'open_album',
  GAME_CRAZE: 'game_craze',
  DOUBLE_XP: 'double_xp',
  OPEN_CLANS: 'open_clans',
  GEMS: 'gems',
  CLUB_POINTS: 'club_points',
  SURPRISE_GIFT: 'surprise_gift',
  FINISH_MAP: 'finish_map',
} as const;
export type LevelMapRewardType = keyof typeof rewardTypes;

const invalid = (message: string): never => {
  throw new BadData(message);
};

const rewardType: Field<LevelMapRewardType> = (raw) =>
  (Object.keys(rewardTypes) as LevelMapRewardType[]).find((name) => rewardTypes[name] === raw) ??
  invalid(`${JSON.stringify(raw)} is no reward type of the level map.`);

const knownSkus: ReadonlySet<string> = new Set(Object.values(SkuId));

export interface LevelMapReward extends Sku {
  /** As the server sent it. */
  readonly rewardResult: unknown;
}
export const LevelMapReward: Field<LevelMapReward> = (raw, at) => {
  const sent = raw as Partial<Record<'skuId' | 'skuData' | 'rewardResult', unknown>> | null | undefined;
  if (!sent) return invalid('Reward Dto is NULL.');
  const skuId = String(sent.skuId ?? '');
  if (skuId === SkuId.UNKNOWN) invalid('SkuId is UNKNOWN.');
  if (!knownSkus.has(skuId)) invalid(`SkuId "${skuId}" is NOT SUPPORTED.`);
  if (!sent.skuData) invalid('Reward skuData is NULL.');
  return { ...Sku(sent, at), rewardResult: anything(sent.rewardResult) };
};

/** All or none: a milestone that hides one of its rewards would cheat the player. */
const everyReward: Field<LevelMapReward[]> = (raw, at = 'rewards') => {
  if (raw === undefined) return []; // a plain milestone tells them only when it is collected
  return Array.isArray(raw) ? raw.map((one, i) => LevelMapReward(one, `${at}[${i}]`)) : invalid(`${at} should be a list`);
};

/** `LOCKED`, `ACTIVE` (reached, and not collected yet) or `COLLECTED`. What we don't know can't be collected. */
export const LevelMapMilestone = {
  level: must(int),
  status: text,
  rewardId: must(text),
  rewardType,
  rewards: everyReward,
};
export type LevelMapMilestone = Of<typeof LevelMapMilestone>;

/** What a milestone has paid. */
export const LevelMapRewardSet = { rewardId: text, rewards: list(LevelMapReward) };

const progressShape = record({ nextRewardType: text, nextMilestoneLevel: int, barProgress: num });
export const LevelMapUserProgress: Field<{ nextRewardType: LevelMapRewardType; nextMilestoneLevel: number; barProgress: number }> = (
  raw,
  at,
) => {
  if (!raw) return invalid('User progress Dto is NULL.');
  const { nextRewardType, nextMilestoneLevel, barProgress } = progressShape(raw, at);
  if (!nextRewardType) invalid('User progress nextRewardType is NULL or EMPTY.');
  const type = rewardType(nextRewardType);
  if (nextMilestoneLevel < 1) invalid(`User progress nextMilestoneLevel value "${nextMilestoneLevel}" is INVALID.`);
  if (barProgress < 0) invalid(`User progress barProgress value "${barProgress}" is INVALID.`);
  return { nextRewardType: type, nextMilestoneLevel, barProgress };
};

export const LevelMapState = {
  /** Another one with each map. */
  mapId: text,
  /** Where the road ends. */
  lastLevel: int,
  progress: LevelMapUserProgress,
  /** One that makes no sense is left out with a warning, and the others can be collected all the same. */
  milestones: list(LevelMapMilestone),
};
export type LevelMapState = Of<typeof LevelMapState>;

/** One level of the road. */
export interface LevelMapItem {
  readonly level: number;
  readonly milestone: LevelMapMilestone | undefined;
}
export const levelsOf = ({ lastLevel, milestones }: LevelMapState): LevelMapItem[] =>
  Array.from({ length: lastLevel }, (_, i) => ({ level: i + 1, milestone: milestones.find(({ level }) => level === i + 1) }));

export const reachedMilestones = ({ milestones }: LevelMapState): LevelMapMilestone[] =>
  milestones.filter(({ status }) => status === 'ACTIVE');

/** What is collected stays so, whichever answer was overtaken. Once the road is walked to its end, there is no map. */
export function merged(older: LevelMapState | undefined, newer: LevelMapState | undefined): LevelMapState | undefined {
  if (!older || !newer || older.mapId !== newer.mapId) return newer;
  const order = ['LOCKED', 'ACTIVE', 'COLLECTED'];
  const milestones = newer.milestones.map((milestone) => {
    const before = older.milestones.find(({ level }) => level === milestone.level)?.status ?? milestone.status;
    return { ...milestone, status: order.indexOf(before) > order.indexOf(milestone.status) ? before : milestone.status };
  });
  return { ...newer, milestones };
}

/** The state of a milestone's sign. While the player is still on the way to it, it looks as if locked. */
export function milestoneState({ status }: LevelMapMilestone, awaitsActivation = false): 'Reached' | 'Passed' | 'Disabled' | undefined {
  if (status === 'ACTIVE') return awaitsActivation ? 'Disabled' : 'Reached';
  if (status === 'COLLECTED') return 'Passed';
  if (status === 'LOCKED') return 'Disabled';
  return void log.error(`Milestone's status "${String(status)}" is NOT SUPPORTED.`);
}
