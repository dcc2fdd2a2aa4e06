import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { showMission } from '../../progression/missions-center/stories.ts';
import { DiggingDog } from './api.ts';
import { tutorialType } from './arena.ts';
import { InactivePopup, WinPopup } from './popups.ts';
import { diggingRules } from './stand-in.ts';

function halfDug(player: Player): void {
  Object.assign(diggingRules.stateOf(player), {
    cells: [10, 1, 31, 1, 12, 1, 1, 32, 11, 1, 1, 13, 1, 31, 1, 33, 1, 10, 1, 34],
    opened: [0, 1, 2, 8, 13, 16, 10],
    detected: [11],
    counts: { 10: 2, 11: 3, 12: 5, 13: 1 },
    digs: 27,
    board: 1,
  });
}
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Remote');
  await host.ask(DiggingDog.openArena);
}
const wins = (kind: 'board' | 'things' | 'night') => ({
  opens: (host: Host) => host.show(WinPopup, { kind, skus: [skuOf(SkuId.COINS, 250_000), skuOf(SkuId.GEMS, 10)] }),
  sees: 'collectBtn',
  closes: ['collectBtn'],
});

export default stories(
  { given: halfDug, opens, isAlone: true, sees: 'cycleTxt', closes: ['closeBtn'] },
  {
    garden: {},
    dug: { taps: ['cell_7'], sees: 'collectBtn', closes: ['collectBtn', 'closeBtn'] },
    'night garden': {
      given: (player) => (diggingRules.stateOf(player).night = { cells: [31, 1, 31, 35, 31, 31, 1, 31, 31], opened: [0, 1, 4] }),
      sees: 'possibleTxt',
      closes: ['back', 'closeBtn'],
    },
    explained: { opens: (host) => host.ask(DiggingDog.openArena), sees: 'bubbleTxt', closes: ['back', 'closeBtn'] },
    'garden won': wins('board'),
    'treasure found': wins('night'),
    over: { opens: (host) => host.show(InactivePopup), sees: 'okBtn' },
    mission: { opens: (host) => showMission(host, 'DIGGING_DOG'), sees: 'coinsAmount' },
  },
);
