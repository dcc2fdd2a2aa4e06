import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { HitGameView } from './game.ts';

const shows = (won: number) => (host: Host) => {
  const rows = [1, 2, 3, 5, 8, 12, 25].map((multiplier) => ({ multiplier }));
  const state = { baseReward: skuOf(SkuId.COINS, 1_200_000), rows, won: -1, rewards: [] };
  const played = { ...state, won: 6, rewards: [skuOf(SkuId.COINS, 30_000_000)] };
  return host.show(HitGameView, { state: won < 0 ? state : played, hit: async () => played });
};

export default stories(
  { mustBePlayed: true },
  {
    striker: { opens: shows(-1), sees: 'hitBtn' },
    'bell rung': { opens: shows(6), sees: 'collectBtn' },
  },
);
