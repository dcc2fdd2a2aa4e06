import { feature } from '../../../framework/feature.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { DiceBonus } from '../../../lobby/bottom-bar/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { BonusType } from '../../../runtime/server/kinds.ts';
import { timeBonusInfo } from '../../../store/time-bonuses/api.ts';
import { bonusDoor } from '../../../store/user-bonuses/api.ts';
import { PipvaultGame } from './game.ts';
import { getPipvaultSettings } from './roll.ts';

const log = logger('Pipvault', Category.FEATURE);

/** The lobby's bonus button waits for the answer, and then looks for the next bonus. */
async function play(host: Host, { bonusTypeId: type }: { readonly bonusTypeId: BonusType }): Promise<boolean> {
  if (type !== 'PIPVAULT' && type !== 'PIPVAULT_DELUXE') {
    log.warn(`Invalid bonus type received: ${type}. Only PIPVAULT and PIPVAULT_DELUXE are supported.`);
    return false;
  }
  // The better die that has been paid for is rolled first; otherwise it is for sale beside the plain one.
  const { bonusTypeId } = (await host.ask(timeBonusInfo)).currentBonus;
  const now = bonusTypeId === 'PIPVAULT_DELUXE' ? bonusTypeId : 'PIPVAULT';
  const settings = await getPipvaultSettings(host, now);
  if (!settings) {
    await showErrorPopup(host);
    return false;
  }
  return (await host.show(PipvaultGame, { type: now, settings })) === 'PLAYED';
}

export default feature({ always: [bonusDoor('PIPVAULT', 'PIPVAULT_DELUXE'), answer(DiceBonus, { play })] });
