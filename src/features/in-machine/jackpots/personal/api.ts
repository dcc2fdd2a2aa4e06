/** Jackpots that belong to one player within a machine. Whoever shows some registers them under a key of its own. */

import type { BonusGameStartData } from '../../../../bonus/api.ts';
import { event, request, topic } from '../../../../runtime/bus.ts';

export interface PersonalJackpot {
  readonly id: string;
  /** What it is worth, in bets. */
  readonly multiplier: number;
  /** Coins on top of that. */
  readonly prizePool: number;
  readonly amount: number;
}
interface Registration {
  readonly key: string;
  /** By which the server tells new multipliers. Several keys may follow one group, and a key several groups. */
  readonly updateGroups: readonly string[];
  readonly bet: number;
  readonly jackpots: readonly Pick<PersonalJackpot, 'id' | 'multiplier' | 'prizePool'>[];
}
export interface JackpotReward {
  readonly type: string;
  readonly value: string | number;
}
interface UpdatedMessage {
  readonly key: string;
  readonly jackpotsData: readonly PersonalJackpot[] | undefined;
}

export const PersonalJackpots = topic('PERSONAL_JACKPOTS', {
  /** False: somebody has this key already. */
  register: request<Registration, boolean>('REGISTER_KEY', false),
  betChanged: event<{ key: string; bet: number }>('CHANGE_BET'),
  dynamicMultipliersChanged: event<{ key: string; jackpots: Registration['jackpots'] }>('CHANGE_DYNAMIC_MULTIPLIERS'),
  removeKeys: event<{ key: string }>('REMOVE_KEYS'),
  /** A jackpot was won: what has come with it. */
  rewarded: event<{ key: string; rewards: readonly JackpotReward[] | undefined }>('JACKPOT_REWARDED'),

  updatedWithNewBet: event<UpdatedMessage>('RESPONSE_UPDATED_MODEL_WITH_NEW_BET'),
  updatedWithPrizePool: event<UpdatedMessage>('MESSAGE_UPDATED_MODEL_WITH_PRIZE_POOL'),
  errorStatusCode: event<{ key: string; statusCode: 'ERROR_KEY_EXIST' | 'ERROR_KEY_NOT_FOUND' }>('ERROR_STATUS_CODE'),
  /** A bonus game that the player had left is theirs again. */
  additionalRewardsExist: event<BonusGameStartData>('ADDITIONAL_REWARDS_EXIST'),
});
