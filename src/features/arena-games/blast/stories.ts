import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { openCanvas } from '../../../machine/side-panel/canvas.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { seasonOf } from '../kit/api.ts';
import { Blast } from './api.ts';
import { ConfigIdHolder, tutorialType } from './arena.ts';
import { InactivePopup, WelcomePopup, WinPopup } from './popups.ts';
import { blastGame } from './server.ts';
import { smallArena, smallTutorial } from './small-arena.ts';
import { blastRules } from './stand-in.ts';

function halfBlasted(player: Player): void {
  Object.assign(blastRules.stateOf(player), {
    board: 2,
    cells: [
      'snow',
      'coins',
      'snow',
      'gems',
      'snow',
      'PICK_A_BOOM',
      'coins',
      'snow',
      'bombs',
      'snow',
      'coins',
      'snow',
      'snow',
      'coins',
      'snow',
      'snow',
    ],
    opened: [1, 2, 5, 8, 9, 14],
    blocks: 27,
    PICK_A_BOOM: 2,
    SUPER_BOOM: 0,
  });
}
async function explained(host: Host): Promise<void> {
  host.get(ConfigIdHolder).BlastFeatureConfigId = (await seasonOf(host, blastGame.id))?.configId ?? '';
  await host.ask(Blast.openArena);
}
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Remote');
  await explained(host);
}
const wins = (kind: 'board' | 'jackpot') => ({
  opens: (host: Host) => host.show(WinPopup, { kind, skus: [skuOf(SkuId.COINS, 250_000), skuOf(SkuId.GEMS, 10)] }),
  sees: 'collectBtn',
  closes: ['collectBtn'],
});

export default stories(
  { given: halfBlasted, opens, isAlone: true, sees: 'cycleTxt', closes: ['closeBtn'] },
  {
    glacier: {},
    blasted: { taps: ['cell_7'], sees: 'cycleTxt' },
    'pick a boom': { taps: ['useBtn'], sees: 'cycleTxt' },
    explained: { opens: explained, sees: 'bubbleTxt', closes: ['back', 'closeBtn'] },
    welcome: { opens: (host) => host.show(WelcomePopup), sees: 'okBtn' },
    'board won': wins('board'),
    over: { opens: (host) => host.show(InactivePopup), sees: 'okBtn' },
    'beside the reels': {
      machine: 585,
      opens: (host) =>
        openCanvas(host, async (me, { vertical }) => {
          await skipTutorial(me, smallTutorial, 'Remote');
          await smallArena(me.at(vertical), vertical.view);
          await new Promise(() => {}); // until it is closed
        }),
      sees: 'blastBtn',
      closes: ['canvasCloseBtn'],
    },
  },
);
