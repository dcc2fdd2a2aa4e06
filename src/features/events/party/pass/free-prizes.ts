import { interrupt } from '../../../../framework/screen/interrupt.ts';
import type { Host } from '../../../../runtime/host.ts';
import { collectPrizes } from '../popups/rewards.ts';
import { partyPass } from '../server.ts';
import { checkPassAvailable, progressInfo, uncollectedRewards } from './pass.ts';

/**
 * Where no pass is sold, the party's screen has no page for the prizes along the way. The panel beside the reels pays those that
 * are reached before the player's eyes, and this the others.
 */
export async function collectFreePrizes(host: Host): Promise<void> {
  if (!(await host.ask(partyPass))) return;
  const waiting = () => {
    const pass = progressInfo(host);
    return pass && !checkPassAvailable(host, pass) ? uncollectedRewards(pass).filter(({ premium }) => !premium) : [];
  };
  if (waiting().length > 0)
    await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => collectPrizes(me, progressInfo(me)?.assetId ?? '', waiting()));
}
