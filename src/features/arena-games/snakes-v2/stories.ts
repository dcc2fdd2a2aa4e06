import { revealWidget } from '../../../framework/widgets/reveal.ts';
import { expandInPanel } from '../../../machine/side-panel/api.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { openArena } from './arena.ts';
import { DonePopup, WinPopup } from './popups.ts';
import { snakesV2Rules } from './stand-in.ts';
import { MultiWheelPopup } from './wheel.ts';

const given = (player: Player) => {
  snakesV2Rules.giveDice(player, 7);
  for (const booster of ['MOVE_BOOST', 'PERSIST_SHIELD'] as const) snakesV2Rules.giveBooster(player, booster, 2);
  Object.assign(snakesV2Rules.stateOf(player), { position: 9, board: 1, shieldOn: true });
};

/** Without the older game, whose tile has the same type. */
const alone = (player: Player) => switchFor(player, { [segments.SNAKES_AND_LADDERS]: false });

export default stories(
  { given, opens: (host) => openArena(host), isAlone: true, sees: 'rollBtn', closes: ['closeBtn'] },
  {
    galaxy: {},
    hop: { taps: ['rollBtn'] },
    wheel: {
      opens: (host) =>
        host.show(MultiWheelPopup, { segments: [2, 3, 4].map((multiplier) => ({ multiplier, rewards: [] })), multiplier: 3 }),
      sees: 'segmentTxt',
      closes: [],
    },
    'galaxy won': {
      opens: (host) => host.show(WinPopup, { kind: 'board', skus: [skuOf(SkuId.COINS, 4_000_000), skuOf(SkuId.GEMS, 8)] }),
      sees: 'collectBtn',
      closes: ['collectBtn'],
    },
    tile: {
      machine: 585,
      given: alone,
      opens: (host) => revealWidget(host, { type: 'SNAKES', mission: 'SnakesV2' }),
      sees: '',
      closes: [],
    },
    'beside the reels': {
      machine: 585,
      given: alone,
      opens: (host) => expandInPanel(host, 'SNAKES'),
      sees: 'wayTxt',
      closes: ['canvasCloseBtn'],
    },
    'all won': { opens: (host) => host.show(DonePopup), sees: 'okBtn', closes: ['okBtn'] },
  },
);
