import { Category, logger } from '../../../runtime/log.ts';
import { BadData, endsIn, type Field, flag, int, list, maybe, must, num, type Of, oneOf, reader, text } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

const log = logger('LevelBarInfoValidator', Category.FEATURE);

const levelNumber: Field<number> = (raw, at = 'level') => {
  if (typeof raw === 'number' && Number.isInteger(raw) && raw >= 0) return raw;
  throw new BadData(`${at} should be a whole number from 0 on, but is ${JSON.stringify(raw)}.`);
};
const levelType: Field<string> = (raw, at = 'type') => {
  if (typeof raw === 'string' && raw !== '') return raw;
  throw new BadData(`${at} should be a text, but is ${JSON.stringify(raw)}.`);
};

/** Coins to win within some spins, while the player is on the level. */
const Mission = {
  missionInfo: { goal: { targetAccumulatedWinAmount: num, spinLimit: int } },
  coinsGained: num,
  spinsLeft: int,
  status: oneOf('IN_PROGRESS', 'ACHIEVED'),
  rewards: list(Sku),
};
export type LevelMission = Of<typeof Mission>;

/** `type`: "SUPER", "BIG", or another. */
const Level = { level: levelNumber, type: levelType, rewards: must(list(Sku)), mission: maybe(Mission) };
export type BarLevel = Of<typeof Level>;

/** All or none: a bar with a gap would mislead the player. */
const everyLevel: Field<BarLevel[]> = (raw, at = 'levels') => {
  if (!Array.isArray(raw) || raw.length === 0) throw new BadData(`${at} should be a list with levels.`);
  return raw.map((one, i) => reader(Level)(one, `${at}[${i}]`));
};

const Info = {
  level: levelNumber,
  levels: everyLevel,
  boosters: must({ coins: maybe({ endsAt: endsIn, multiplier: num }) }),
  banners: list({ assetId: must(text), priority: num, endsInMs: endsIn, showTimer: flag }),
};
export interface LevelBarInfo extends Of<typeof Info> {
  readonly isValid: boolean;
}
export type LevelBanner = LevelBarInfo['banners'][number];

export const noInfo: LevelBarInfo = { level: 0, levels: [], boosters: { coins: undefined }, banners: [], isValid: false };

/** It never throws: what makes no sense counts as no bar. */
export function readInfo(raw: unknown): LevelBarInfo {
  try {
    return { ...reader(must(Info))(raw), isValid: true };
  } catch (error) {
    log.warn('Failed to validate level bar data.', error);
    return noInfo;
  }
}

export const currentMission = ({ level, levels }: LevelBarInfo): LevelMission | undefined =>
  levels.find((one) => one.level === level)?.mission;
