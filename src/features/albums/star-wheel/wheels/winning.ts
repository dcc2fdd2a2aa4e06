/** What a wheel has won, and where to play it if it belongs to a machine. */

import { popup } from '../../../../framework/popups/popup.ts';
import { bindImage } from '../../../../framework/views/dynamic-art.ts';
import { button, holder, label } from '../../../../framework/views/view.ts';
import { games, Lobby } from '../../../../lobby/api.ts';
import { createIcon } from '../../../../lobby/tiles/api.ts';
import { type Host, Session } from '../../../../runtime/host.ts';
import { logEvent } from '../../../../runtime/server.ts';
import { words } from '../../../../runtime/words.ts';
import {
  collectRewards,
  getMachineDataFromSubSku,
  showReward,
  showRewards,
  type Sku,
  type SkuOwner,
} from '../../../../store/rewards/api.ts';
import { getAssetId } from './settings.ts';

interface Won {
  readonly rewards: readonly Sku[];
  /** Another wheel waits. */
  readonly isLast: boolean;
  /** Has the server pay it. Nothing when that has failed, and the player been told, above the popup that asks. */
  readonly collect: (host: Host) => Promise<readonly Sku[] | undefined>;
}

/** The machine in which an item is played, if it is for one. */
const machineOf = (rewards: readonly Sku[]): number =>
  rewards.map(({ skuData }) => getMachineDataFromSubSku(skuData.subSkuId).machineId).find((id) => id > 0) ?? 0;

/** The picture that the operators have drawn for this wedge, or that of the item. */
export async function showWonItem(host: Host, owner: SkuOwner, sku: Sku & { readonly assetKey?: string }): Promise<void> {
  const assetId = getAssetId(host, 'rewards');
  const hasOwn = assetId && sku.assetKey ? await bindImage(host, { assetId, assetName: sku.assetKey }, owner.icon) : false;
  if (!hasOwn) await showReward(host, owner, sku, { isShort: true, customAssetId: assetId });
}

export const WinningPopup = popup(
  'WheelOfStarsVer2/WinningScreen/sceneWinningScreen@.object',
  {
    rewards: holder('wonRewards'),
    machine: holder('wonMachine'),
    play: button('playMachineBtn'),
    collect: button('collectBtn'),
    collectText: label('collectTxt'),
  },
  async (view, { rewards, isLast, collect }: Won, host) => {
    view.collectText.text = words(host, isLast ? 'wos_collect' : 'wos_continue');
    const game = host.get(games).getById(machineOf(rewards));
    view.machine.visible = view.play.visible = game !== undefined;
    if (game) {
      host.get(games).setGameCrazeState(game, true);
      await createIcon(host, view.machine, game);
    }
    const tiles = await host.attempt(showRewards(host, view.rewards, rewards, { customAssetId: getAssetId(host, 'rewards') }));
    const drawn = rewards.map(
      (sku: Sku & { readonly assetKey?: string }, i) => sku.assetKey && tiles?.[i] && showWonItem(host, tiles[i], sku),
    );
    await Promise.all(drawn);
    for (let failures = 0; ;) {
      const [what] = await host.choice({ collect: view.collect.tapped, play: view.play.tapped });
      logEvent(host, 'WOS2_WINNING_SCREEN_CONTINUE', {});
      if (!(await collectRewards(host, view.rewards, collect))) {
        if (++failures > 1) return 'WAITS'; // on the server, for another time
        continue;
      }
      if (what === 'play') host.get(Session).start((me) => me.ask(Lobby.launch, { machineId: game!.gameId, launchSource: 'WOS' }));
      return what === 'play' ? 'PLAY' : 'COLLECTED';
    }
  },
  { back: false },
);
