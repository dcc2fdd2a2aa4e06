import { feature } from '../../../framework/feature.ts';
import { showJackpots } from '../../../lobby/tiles/api.ts';
import type { Ask, Host } from '../../../runtime/host.ts';
import { SocialJackpotServer } from './server.ts';

/** By machine. Empty where the server tells of none. */
export const socialJackpots: Ask<void, ReadonlyMap<string, number>> = {
  async ask(host) {
    const { socialJackpot } = await host.ask(SocialJackpotServer.jackpots);
    return new Map(Object.entries(socialJackpot?.maxProgressPerMachine ?? {}));
  },
};

/** On the tiles of the machines that share one. It is read anew with each visit to the lobby. */
async function showOnTiles(lobby: Host): Promise<void> {
  const jackpots = await lobby.ask(socialJackpots);
  showJackpots(lobby, { label: 'WyxSocialJackpot', amountOf: (machine) => jackpots.get(String(machine)) });
}

export default feature({ lobby: [showOnTiles] });
