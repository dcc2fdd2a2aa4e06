import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { userBonuses } from '../../store/user-bonuses/api.ts';
import { MysteryGift } from './api.ts';
import { holdMysteryGift } from './stand-in.ts';

const [plain, times, joker] = [
  { multiplier: 1, isJoker: false },
  { multiplier: 3, isJoker: false },
  { multiplier: 1, isJoker: true },
];

async function opens(host: Host): Promise<void> {
  const bonuses = host.get(userBonuses);
  await bonuses.refresh();
  const [gift] = bonuses.getBonuses('MYSTERY_GIFT');
  if (gift) await host.ask(MysteryGift.playBonus, gift);
}

export default stories(
  { isAlone: true, opens, closes: ['closeBtn'] },
  {
    boxes: { given: (player) => holdMysteryGift(player), sees: 'boxBtn', closes: ['back'] },
    multiplier: { given: (player) => holdMysteryGift(player, [times, plain, plain]), taps: ['boxBtn'], sees: 'collectBtn' },
    joker: { given: (player) => holdMysteryGift(player, [joker, times, plain]), taps: ['boxBtn'], sees: 'collectBtn' },
  },
);
