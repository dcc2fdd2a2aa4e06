import type { Flow, Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { playedBonus, type UserBonus, userBonuses } from '../../store/user-bonuses/api.ts';
import { casinoSettings } from './data.ts';
import { CasinoBonusServer } from './server.ts';

/** A reward may be a game at a table. Collecting it lays its chips there, and the machine opens the table by itself. */
async function play(host: Host, { bonusId }: UserBonus): Promise<boolean | { readonly machineId: number }> {
  if (!(await host.get(userBonuses).collect(bonusId, 'INBOX'))) return false;
  const settings = await host.ask(casinoSettings);
  for (const machineId of Object.keys(settings?.machines ?? {}).map(Number)) {
    const state = await host.attempt(host.ask(CasinoBonusServer.getState, { machineId }));
    if (state?.guid) return { machineId };
  }
  return false;
}

export const tableRewards: readonly Flow[] = [SkuId.ROULETTE, SkuId.SIC_BO].map((skuId) => playedBonus({ skuId, play }));
