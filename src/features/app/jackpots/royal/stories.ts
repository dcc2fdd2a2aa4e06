import { GamesTable, scrollGamesTable } from '../../../../lobby/hall/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { stories } from '../../../../stand-in/story.ts';
import { findRoyalGame } from './stand-in.ts';

const machine = 491;
const goThere = (host: Host) => {
  scrollGamesTable(host, { itemId: 'royalCommunalJackpot', isImmediate: true });
  return host.ask(GamesTable.offset);
};

export default stories(
  {},
  {
    item: { opens: goThere, sees: 'prizePoolTxt' },
    wheel: { machine, happens: (player) => findRoyalGame(player, 20_000), sees: 'playBtn' },
  },
);
