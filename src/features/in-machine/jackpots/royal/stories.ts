import { GamesTable, scrollGamesTable } from '../../../../lobby/hall/api.ts';
import { Machines } from '../../../../machine/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { stories } from '../../../../stand-in/story.ts';
import { followPrizePools, getJackpotInfo } from './info.ts';
import { showEligibility } from './popup.ts';
import { findRoyalGame } from './stand-in.ts';

const machine = 491;
const goThere = (host: Host) => {
  scrollGamesTable(host, { itemId: 'royalCommunalJackpot', isImmediate: true });
  return host.ask(GamesTable.offset);
};

/** Only a bet that is too low can be raised. */
async function entrance(host: Host): Promise<void> {
  await host.ask(Machines.changeBet, { bet: 0, higherOrEqual: true });
  host.start(followPrizePools);
  await showEligibility(host, await getJackpotInfo(host));
}

export default stories(
  {},
  {
    item: { opens: goThere, sees: 'prizePoolTxt' },
    entrance: { machine, opens: entrance, sees: 'raiseBtn', closes: ['closeBtn'] },
    wheel: { machine, happens: (player) => findRoyalGame(player, 20_000), sees: 'playBtn' },
  },
);
