import { ProgressMap } from '../../machine/api.ts';
import type { Host } from '../../runtime/host.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { fillBar, journeyOf } from './rules.stand-in.ts';

const opens = (gameId: number) => (host: Host) => host.publish(ProgressMap.open, { gameId });
const onTheWay = (player: Player): void => {
  Object.assign(journeyOf(player, 444), { at: undefined, path: { from: 0, to: 2, level: 0, isFresh: false }, tickets: 3, bets: [5000] });
  fillBar(player, 444, 5000);
};

export default stories(
  { machine: 444 },
  {
    'where to next': { forces: ['fullRank'], taps: ['spinBtn', 'item_2'], sees: 'yesBtn', mustBePlayed: true },
    'back from a game': {
      forces: ['fullRank'],
      taps: ['spinBtn', 'item_2', 'yesBtn', 'item_5', 'item_6', 'item_7', 'btn_close'],
      sees: 'jackpotArea',
      closes: ['jackpotArea', 'btn_backToGame'],
    },
    'on the way': { given: onTheWay, opens: opens(444), sees: 'btn_backToGame', closes: ['btn_backToGame'] },
    'at sea': { given: (player) => fillBar(player, 507, 5000), opens: opens(507), sees: 'item_1', mustBePlayed: true },
  },
);
