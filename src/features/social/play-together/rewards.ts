import { busy } from '../../../framework/popups/busy.ts';
import type { Host } from '../../../runtime/host.ts';
import { isRefusal } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { getCoinsAmount, type Sku } from '../../../store/rewards/api.ts';
import { showSafeBusted } from './popups.ts';
import { PlayTogetherServer } from './server.ts';
import { rememberEmptied, storesOf } from './state.ts';

/** The prize behind the last safe. It is paid, but the balance waits until the player has seen it. */
export interface Vault {
  readonly rewards: readonly Sku[];
  open(): void;
}

/** Has the rewards of a match paid, and gives those of its safe. Behind the last safe waits the vault. */
async function takeMatchRewards(host: Host, matchId: string): Promise<readonly Sku[]> {
  const { rewards, arenaRewards } = await host.ask(PlayTogetherServer.getMatchRewards, { matchId });
  rememberEmptied(host, matchId);
  if (arenaRewards.length > 0) {
    const unseen = host.get(wallet).createTransaction(getCoinsAmount(arenaRewards), 'PlayTogetherVault');
    storesOf(host).vault = { rewards: arenaRewards, open: () => unseen.apply() };
  }
  await host.get(wallet).confirm();
  return rewards;
}

/**
 * Opens a safe that has been busted, with what the server pays for it. The balance waits until the player has seen that. False when
 * there is nothing to be had now. `isAsked`: the player waits for it, and reads why.
 */
export async function openSafe(host: Host, matchId: string, userIndex: number, isAsked: boolean): Promise<boolean> {
  const { refused } = storesOf(host);
  const release = host.own(host.get(wallet).hold());
  try {
    const rewards = await busy(host, (me) =>
      takeMatchRewards(me, matchId).catch((error: unknown) => {
        if (!isRefusal(error)) throw error;
        refused.add(matchId);
        if (isAsked) throw error;
        return undefined;
      }),
    );
    if (rewards) await showSafeBusted(host, userIndex, rewards, release);
    return rewards !== undefined;
  } finally {
    release();
  }
}
