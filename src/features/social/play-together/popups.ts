/** What a safe and the final vault have held. */

import { popup } from '../../../framework/popups/popup.ts';
import { build, holder, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { play } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';

/** Each safe of the arena has a key of its own. */
const KeyCard = sceneView('play_together_match_complete/sceneKeyCard.object', { number: label('keyCardTxt') });

/** `collect`: what happens once the player takes the rewards. */
export const showSafeBusted = (
  host: Host,
  keyCardIndex: number,
  rewards: readonly Sku[],
  collect: (host: Host) => unknown,
): Promise<boolean> =>
  showWinningPopup(host, {
    title: words(host, 'playTogether_busted'),
    subTitle: words(host, rewards.length > 0 ? 'playTogether_busted_rewards' : 'playTogether_busted_key'),
    customView: async (me, into) => {
      const { number } = await build(me, KeyCard, into);
      number.text = String(keyCardIndex + 1);
    },
    skuLayout: rewards,
    hideMainSku: rewards.length > 1,
    collectBtn: { content: words(host, 'playTogether_collect'), clicked: collect },
  });

const FinalVaultOpening = popup(
  'PlayTogether/Arena/Vault/sceneFinalVaultOpening.object',
  { vault: holder('popup') },
  async ({ vault }, _, host) => {
    vault.state = 'empty';
    await host.animate(play(vault, 'show'));
    return true;
  },
  { back: false },
);

/** All safes are open, and so is the vault behind them. */
export async function showFinalVault(host: Host, rewards: readonly Sku[], collect?: (host: Host) => unknown): Promise<void> {
  await host.show(FinalVaultOpening);
  await showWinningPopup(host, {
    title: words(host, 'playTogether_vault'),
    subTitle: words(host, 'playTogether_vault_line'),
    skuLayout: rewards,
    collectBtn: { content: words(host, 'playTogether_collect'), ...(collect && { clicked: collect }) },
  });
}

/** A part of the way to the safe is done. */
export const showMilestoneReward = (host: Host, rewards: readonly Sku[], collect?: (host: Host) => unknown): Promise<boolean> =>
  showWinningPopup(host, {
    title: words(host, 'playTogether_milestone'),
    subTitle: words(host, 'playTogether_milestone_line'),
    skuLayout: rewards,
    collectBtn: { content: words(host, 'playTogether_collect'), ...(collect && { clicked: collect }) },
  });
