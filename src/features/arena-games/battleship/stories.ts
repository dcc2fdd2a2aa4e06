import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { openCanvas } from '../../../machine/side-panel/canvas.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { showMission } from '../../progression/missions-center/stories.ts';
import { Tumblefold } from './api.ts';
import { tutorialType } from './arena.ts';
import { InactivePopup, WinPopup } from './popups.ts';
import { smallArena } from './small-arena.ts';
import { battleshipRules } from './stand-in.ts';

/** One boat is captured, and one is hit. */
function halfPlayed(player: Player): void {
  Object.assign(battleshipRules.stateOf(player), {
    ships: [
      [7, 8, 9],
      [3, 4],
      [17, 23],
    ],
    shot: [7, 8, 9, 17, 0, 13, 20, 25, 28, 16],
    multiplier: 2,
    charm: 14,
    hits: 4,
  });
}
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  await host.ask(Tumblefold.openArena);
}
const wins = (kind: 'board' | 'cycle' | 'smallJackpot') => ({
  opens: (host: Host) =>
    host.show(WinPopup, { kind, skus: [skuOf(SkuId.COINS, 250_000), ...(kind === 'cycle' ? [skuOf(SkuId.GEMS, 40)] : [])] }),
  sees: 'collectBtn',
  closes: ['collectBtn'],
});

export default stories(
  { given: halfPlayed, opens, sees: 'boardRewardAmountTxt', closes: ['closeBtn'] },
  {
    pond: {},
    'air strike': { taps: ['strikeBtn'], sees: 'boardRewardAmountTxt' },
    'no butterflies': {
      given: (player) => (battleshipRules.stateOf(player).strikes = 0),
      isAlone: true,
      sees: 'buyBtn',
    },
    boat: { taps: ['cell_23'] },
    explained: { opens: (host) => host.ask(Tumblefold.openArena), sees: 'bubbleTxt', closes: ['back', 'closeBtn'] },
    'pond won': wins('board'),
    'all ponds won': wins('cycle'),
    'jackpot beside the reels': { machine: 585, ...wins('smallJackpot') },
    over: { opens: (host) => host.show(InactivePopup), sees: 'okBtn' },
    mission: { opens: (host) => showMission(host, 'TUMBLEFOLD'), sees: 'coinsAmount' },
    'beside the reels': {
      machine: 585,
      opens: (host) =>
        openCanvas(host, async (me, { vertical }) => {
          await smallArena(me.at(vertical), vertical.view);
          await new Promise(() => {}); // until it is closed
        }),
      sees: 'throwBtn',
      closes: ['canvasCloseBtn'],
    },
  },
);
