import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { MapCraze } from './api.ts';
import { tutorialType } from './arena.ts';
import { WinPopup } from './popups.ts';
import { mapRules } from './stand-in.ts';

function halfWay(player: Player): void {
  const hidden = [3, 12, 14, 25, 28, 38, 42].map((tile) => [tile, 'coins']);
  Object.assign(mapRules.stateOf(player), { board: 1, path: [24, 16, 17, 18, 26, 27, 35], hidden, energy: 2 });
}
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Remote');
  await host.ask(MapCraze.open);
}

export default stories(
  { given: halfWay, opens, isAlone: true, sees: 'cycleTxt', closes: ['closeBtn'] },
  {
    desert: {},
    travelled: {
      given: (player) => (mapRules.stateOf(player).path = [24, 16, 17]), // so far from the oasis that one journey never ends there
      taps: ['energyBtn'],
      sees: 'cycleTxt',
    },
    'no water': (player) => (mapRules.stateOf(player).energy = 0),
    explained: { opens: (host) => host.ask(MapCraze.open), sees: 'bubbleTxt', closes: ['back', 'closeBtn'] },
    'oasis reached': {
      opens: (host) => host.show(WinPopup, { kind: 'board', skus: [skuOf(SkuId.COINS, 250_000), skuOf(SkuId.GEMS, 10)] }),
      sees: 'collectBtn',
      closes: ['collectBtn'],
    },
  },
);
