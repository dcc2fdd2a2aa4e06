/** Bonuses that give something in a machine, such as free games: the player goes there and finds it. */

import { feature } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { games } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { int } from '../../../runtime/record.ts';
import { words } from '../../../runtime/words.ts';
import { getAdditionalData } from '../../../store/rewards/api.ts';
import { getBonusInfo, playedBonus, rewardsOf, type UserBonus, userBonuses, UserBonusSkuData } from '../../../store/user-bonuses/api.ts';
import { MachineFeatureBonus } from '../../social/inbox/api.ts';

/** The bonus says it itself, or the item that it gives. */
function machineIn(bonus: UserBonus): number | undefined {
  const told = getBonusInfo(bonus, { machineId: int })?.machineId;
  const items = rewardsOf(bonus).map((sku) => getAdditionalData(sku, UserBonusSkuData));
  return [told, ...items.flatMap((item) => [item?.machine, item?.machineId, item?.machines?.[0]])].find((id) => id);
}

async function collectMachineFeature(host: Host, { bonusId }: { bonusId: string }) {
  const [held, known] = [host.get(userBonuses), host.get(games)];
  await host.attempt(known.ready());
  const bonus = held.getBonuses('MACHINE_FEATURE').find((one) => one.bonusId === bonusId);
  const game = bonus && known.getById(machineIn(bonus) ?? -1);
  if (!game?.canOpen) {
    await host.show(GenericPopup, {
      title: words(host, 'popups_title_SorryEMark'),
      lines: [words(host, 'machineFeature_noMachine')],
      buttons: [words(host, 'popups_btnName_Ok')],
      picture: 'ui/lock',
    });
    return { needToOpenSlotWithoutReward: false };
  }
  const collected = await host.wait(held.collect(bonusId, 'INBOX'));
  return { machineId: game.gameId, needToOpenSlotWithoutReward: collected === undefined };
}

export default feature({
  always: [
    answer(MachineFeatureBonus, { collect: collectMachineFeature }),
    playedBonus({
      bonusType: 'MACHINE_FEATURE',
      async play(host, { bonusId }) {
        const { machineId } = await host.ask(MachineFeatureBonus.collect, { bonusId });
        return machineId !== undefined && { machineId };
      },
    }),
  ],
});
