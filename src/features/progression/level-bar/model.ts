import { Category, logger } from '../../../runtime/log.ts';
import {
  BadData,
  endsIn,
  every,
  type Field,
  flag,
  int,
  list,
  maybe,
  must,
  num,
  type Of,
  oneOf,
  reader,
  record,
  text,
  wholeNumber,
} from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

const log = logger('LevelBarInfoValidator', Category.FEATURE);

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
const Level = { level: must(wholeNumber), type: levelType, rewards: must(list(Sku)), mission: maybe(Mission) };
export type BarLevel = Of<typeof Level>;

const Info = record(
  {
    level: must(wholeNumber),
    levels: every(Level),
    boosters: must({ coins: maybe({ endsAt: endsIn, multiplier: num }) }),
    banners: list({ assetId: must(text), priority: num, endsInMs: endsIn, showTimer: flag }),
  },
  [({ levels }) => levels.length > 0, 'a bar with levels'],
);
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
