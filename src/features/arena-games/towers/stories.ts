import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { openArena } from './arena.ts';
import { OfferPopup, WinPopup } from './popups.ts';
import type { TowersCellState } from './server.ts';
import { towersRules } from './stand-in.ts';
import { tutorialType } from './tutorial.ts';

const [own, green, pink, free] = ['CAPTURED', 'CAPTURED_BY_BOT_GREEN', 'CAPTURED_BY_BOT_PINK', 'FREE'] as const;
const halfBuilt: readonly (readonly [TowersCellState, number])[] = [
  [own, 3],
  [free, 0],
  [green, 1],
  [own, 1],
  [pink, 2],
  [own, 2],
  [free, 0],
  [own, 1],
  [green, 2],
  [free, 0],
  [own, 1],
  [pink, 1],
];
function given(player: Player): void {
  const state = towersRules.stateOf(player);
  state.towers = halfBuilt.map(([owner, floors]) => ({ state: owner, floors }));
  Object.assign(state, { captured: 34, points: { LEVEL: 7, SNATCH: 1 }, reached: { LEVEL: 1, SNATCH: 0 } });
}
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Remote');
  await openArena(host);
}

export default stories(
  { given, opens, isAlone: true, sees: 'towerBtn', closes: ['closeBtn'] },
  {
    meadow: {},
    explained: { opens: (host) => openArena(host), sees: 'bubbleTxt', mustBePlayed: true },
    'board won': {
      opens: (host) => host.show(WinPopup, { kind: 'board', skus: [skuOf(SkuId.COINS, 4_000_000), skuOf(SkuId.GEMS, 8)] }),
      sees: 'collectBtn',
      closes: ['collectBtn'],
    },
    offer: { opens: (host) => host.show(OfferPopup, 'TOWERS_TOKENS'), sees: 'rewardTxt' },
  },
);
