import { Category, logger } from '../../../../runtime/log.ts';

const log = logger('MiniGameRewardValidator', Category.FEATURE);

interface MiniGameResult {
  readonly gameGuid: unknown;
  readonly gameConfigId: unknown;
}

/** The mini game that a reward grants, if it grants one. */
export function validateRewardResult(
  reward: { readonly status: string; readonly result?: string | undefined } | undefined,
): MiniGameResult | undefined {
  if (!reward) return void log.info('No rewards received for minigame');
  if (reward.status !== 'REWARDED') return void log.info(`Not valid mini game reward status: ${reward.status}`);
  if (!reward.result) return void log.info('No reward result received');
  const result = parsed(reward.result);
  return result?.gameGuid && result.gameConfigId ? result : void log.info(`Not valid mini game reward result: ${reward.result}`);
}

function parsed(text: string): MiniGameResult | undefined {
  try {
    return JSON.parse(text) as MiniGameResult;
  } catch {
    return undefined;
  }
}
