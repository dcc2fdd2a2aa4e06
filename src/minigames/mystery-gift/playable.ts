import { LevelledUp, raise } from '../../stand-in/events.ts';
import { heldBonuses, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { type MiniGame, coins } from '../../tests/mini-game.ts';
import { asks } from '../../tests/random-play.ts';
import { MysteryGift } from './api.ts';
import giftBoxScenes from './gift.scene.ts';
import { winOf } from './model.ts';
import { mysteryGiftModule } from './module.ts';
import type { BoxOption } from './server.ts';
import { mysteryGiftStandIn, optionsIn } from './stand-in.ts';

export default {
  'mystery gift': {
    modules: [mysteryGiftModule],
    standIns: [mysteryGiftStandIn, userBonusStandIn],
    scenes: giftBoxScenes,
    won: (player) => raise(player, LevelledUp, { level: 9 }),
    async opens(page, server) {
      const [gift] = server.change((player) => heldBonuses(player, 'MYSTERY_GIFT'));
      if (gift) await asks(MysteryGift.playBonus, { bonusId: gift.bonusId })(page);
    },
    isOver: (player) => heldBonuses(player, 'MYSTERY_GIFT').length === 0,
    prizes: (player) =>
      heldBonuses(player, 'MYSTERY_GIFT').flatMap((gift) => {
        const boxes = optionsIn(player, gift) as BoxOption[];
        return boxes.map((box) => coins(winOf(boxes, box)));
      }),
  },
} satisfies Record<string, MiniGame>;
