import type { Host } from '../../../runtime/host.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { getCoinsAmount, type Sku } from '../../../store/rewards/api.ts';
import { PlayTogetherServer } from './server.ts';
import { rememberEmptied, storesOf } from './state.ts';

/** The prize behind the last safe. It is paid, but the balance waits until the player has seen it. */
export interface Vault {
  readonly rewards: readonly Sku[];
  open(): void;
}

/** Has the rewards of a match paid, and gives those of its safe. Behind the last safe waits the vault. */
export async function takeMatchRewards(host: Host, matchId: string): Promise<readonly Sku[]> {
  const { rewards, arenaRewards } = await host.ask(PlayTogetherServer.getMatchRewards, { matchId });
  rememberEmptied(host, matchId);
  if (arenaRewards.length > 0) {
    const unseen = host.get(wallet).createTransaction(getCoinsAmount(arenaRewards), 'PlayTogetherVault');
    storesOf(host).vault = { rewards: arenaRewards, open: () => unseen.apply() };
  }
  return rewards;
}
