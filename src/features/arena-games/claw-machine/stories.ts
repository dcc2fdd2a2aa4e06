import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { scrollGamesTable } from '../../../lobby/hall/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { ClawMachine } from './api.ts';
import { tutorialType } from './arena.ts';
import { OutOfTokensPopup, WinPopup } from './popups.ts';
import { clawRules } from './stand-in.ts';

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Remote');
  await host.ask(ClawMachine.openArena, {});
}

export default stories(
  {
    given: (player) => Object.assign(clawRules.stateOf(player), { level: 2, taken: ['level-3-4', 'level-3-7'] }),
    opens,
    isAlone: true,
    sees: 'paytableToy',
    closes: ['btn_cancel'],
  },
  {
    arcade: {},
    /** Only the crown is left. */
    grab: {
      given: (player) => Object.assign(clawRules.stateOf(player), { level: 2, taken: range(8).map((i) => `level-3-${i + 1}`) }),
      taps: ['btn_play'],
      sees: 'collectBtn',
      closes: ['collectBtn', 'btn_cancel'],
    },
    explained: { opens: (host) => host.ask(ClawMachine.openArena, {}), sees: 'bubbleTxt', closes: ['back', 'btn_cancel'] },
    'crown won': {
      opens: (host) => host.show(WinPopup, { kind: 'level', skus: [skuOf(SkuId.COINS, 3_000_000), skuOf(SkuId.GEMS, 15)] }),
      sees: 'collectBtn',
      closes: ['collectBtn'],
    },
    'without shells': { opens: (host) => host.show(OutOfTokensPopup), sees: 'okBtn', closes: ['okBtn'] },
    'in the hall': {
      opens: (host) => scrollGamesTable(host, { itemId: 'preview SKU_MACHINE', isImmediate: true }),
      sees: 'previewTokensTxt',
      isInRoom: true,
      closes: [],
    },
  },
);
