import { clock } from '../../runtime/clock.ts';
import { days } from '../../runtime/durations.ts';
import { anything, endsIn, type Field, flag, int, list, maybe, nameIn, num, type Of, or, text } from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';
import { bonusTypes } from '../../runtime/server/kinds.ts';

const bonusTypeId = nameIn(bonusTypes);

/** The moment that is so many days away; 0 where the server says so. */
const inDays: Field<number> = (raw, at) => {
  const count = num(raw, at);
  return count > 0 ? clock.now() + days(count) : 0;
};

const TimeBonusInfo = {
  currentBonus: {
    bonusTypeId,
    coins: num,
    readyAt: endsIn,
    /** It was played or paid for, but not collected. */
    isRestore: flag,
  },
  /** `daysToLotto` counts them. */
  lottoBonus: { timeToNextBonus: inDays, requiredNumberOfDays: int },
  /** So many smaller bonuses build up to it; 0 where there is none. */
  megaBonus: { collected: int, required: int },
};
export type TimeBonusInfo = Of<typeof TimeBonusInfo>;

/** 0 where none comes. */
export const daysToLotto = ({ lottoBonus }: Pick<TimeBonusInfo, 'lottoBonus'>): number =>
  Math.max(0, Math.ceil((lottoBonus.timeToNextBonus - clock.now()) / days(1)));

/** It brings more, is of another kind, or comes at another time. */
export const BonusChanged = message('TIME_BONUS_CHANGED', {}, 'UNHEARD');

/** Milliseconds: the player waits before a wheel that can't turn yet. */
const patience = { timeoutMs: 20_000 };

export const TimeBonusServer = server('stage_data:time_bonuses_service_path', {
  info: get('info', {}, TimeBonusInfo),
  settings: get('settings', { bonusTypeId, configurationId: or(int, -1) }, anything, patience),
  /** Of all the options that are for sale, in one request. */
  batchSettings: post(
    'settings/batch',
    { bonusTypeId, configurations: list({ configurationId: int, promotionTag: maybe(text) }) },
    { configurations: list({ configurationId: int, settings: anything }) },
    { ...patience, isRepeatable: true },
  ),
  /** Plays the bonus that is ready. Its prize is held as a user bonus; until that is collected, the answer stays the same. */
  process: post('process', { bonusTypeId }, anything, { ...patience, isRepeatable: true }),
});
