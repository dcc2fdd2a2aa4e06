import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { popup } from '../../../framework/popups/popup.ts';
import type { Host } from '../../../runtime/host.ts';
import { type Sku, SkuId } from '../../../store/rewards/api.ts';
import { inactivePopup, noteParts, type Pay, winPopup } from '../kit/api.ts';
import { isJackpot, paid, type PlayResult } from './server.ts';

export const WinPopup = winPopup({
  item: 'Blast/Popups/ItemRewardPopup/sceneItemReward.object',
  board: 'Blast/Popups/ItemRewardPopup/sceneBoardReward.object',
  cycle: 'Blast/Popups/ItemRewardPopup/sceneCycleReward.object',
  jackpot: 'Blast/Popups/JackPotsWin/sceneJackpotsWin.object',
  smallItem: 'Blast/MSP/Minimized/RewardPopup/sceneReward.object',
  smallJackpot: 'Blast/MSP/Minimized/JackPotsWin/sceneJackpotsWin.object',
});

export const InactivePopup = inactivePopup('Blast/Popups/InactivePopup/sceneInactive.object');

export const WelcomePopup = popup('Blast/Popups/WelcomePopup/sceneWelcome.object', noteParts);

const isBooster = ({ skuId }: Sku) => skuId === SkuId.BLAST_PICK_A_BOOM || skuId === SkuId.BLAST_SUPER_BOOM_BOOSTER;

/** Shows and pays what a move has brought: small things fly at once; boosters, jackpots and whole boards are celebrated first. */
export async function celebrate(popups: Host, result: PlayResult, from: SceneNode, pay: Pay, isBesideReels = false): Promise<void> {
  const found = result.cells.flatMap(({ rewards }) => rewards);
  const jackpots = found.filter(isJackpot).map(paid);
  const small = found.filter((sku) => !isJackpot(sku));
  const wins = [
    [isBesideReels ? 'smallItem' : 'item', small.filter(isBooster)],
    [isBesideReels ? 'smallJackpot' : 'jackpot', jackpots],
    [isBesideReels ? 'smallItem' : 'board', result.boardCompletionRewards],
    [isBesideReels ? 'smallItem' : 'cycle', result.boardCycleCompletionRewards],
  ] as const;
  const others = small.filter((sku) => !isBooster(sku));
  if (others.length > 0) await pay(from, others);
  for (const [kind, skus] of wins) {
    if (skus.length === 0) continue;
    await popups.animate(sound('Blast/won'));
    await popups.show(WinPopup, { kind, skus });
    await pay(from, skus);
  }
}
