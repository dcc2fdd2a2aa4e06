import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { HallOfFame } from './api.ts';
import type { HallOfFameInfo } from './model.ts';
import { PastSeasonBonusPopup, StarterKitPopup } from './popups.ts';
import { HallOfFameServer } from './server.ts';

const log = logger('HallOfFameSeason', Category.FEATURE);

/** A season begins with a gift of market points. */
async function collectStarterKit(host: Host, years: number, points: number): Promise<void> {
  const { tokens } = await host.ask(HallOfFameServer.starterKit);
  if (tokens <= 0) return;
  host.publish(HallOfFame.marketPointsChanged, points + tokens);
  await host.show(StarterKitPopup, { tokens, years, points });
}

/** What the last season has left over, in coins. Answers whether there was anything. */
export async function collectPastSeasonBonus(host: Host): Promise<boolean> {
  const { amount } = await HallOfFameServer.pastSeasonBonus.ask(host, {});
  // The server has paid it, so it counts even if the player has left meanwhile.
  if (amount > 0) host.get(wallet).increaseBalance(amount, 'HallOfFameCollectPastSeasonBonus');
  if (amount <= 0 || host.ended) return false;
  host.start((me) => me.show(PastSeasonBonusPopup, { amount }));
  return true;
}

/** Answers whether the player has got something, so that the balance of the market is another one now. */
export async function checkSeasonStart(host: Host, { season, rank, market }: HallOfFameInfo): Promise<boolean> {
  if (!season?.starterKitEnable) return false;
  try {
    await collectStarterKit(host, rank?.years ?? 0, market?.points ?? 0);
    return true;
  } catch (error) {
    if (host.ended) throw error;
    log.error(`An error occurred during checkSeasonStart: ${String(error)}`);
    return false;
  }
}
