import { revealWidget } from '../../../framework/widgets/reveal.ts';
import type { Host } from '../../../runtime/host.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { openBoard } from './entrance.ts';
import { boardType } from './game.ts';
import { GameOverPopup, MovesReceivedPopup, ProgressionMapPopup, ShieldInfoPopup, SnakesAreYouSurePopup, WinPopup } from './popups.ts';
import { SnakesServer } from './server.ts';
import { snakesRules } from './stand-in.ts';

const given = (player: Player) => {
  snakesRules.giveDice(player, 5);
  Object.assign(snakesRules.stateOf(player), { position: 12, board: 1, shieldOn: true });
};
const movesReceived = {
  boardType: 'SNAKES_AND_LADDERS',
  value: 0,
  movesCount: 4,
  movesDelta: 1,
  maxMovesCount: 10,
  sourceType: 'SPIN',
  eventId: '',
  timestamp: 0,
} as const;
const showMap = async (host: Host) => host.show(ProgressionMapPopup, await host.ask(SnakesServer.map, { boardType }));

export default stories(
  { given, opens: (host) => openBoard(host), isAlone: true, sees: 'moveBtn', closes: ['closeBtn'] },
  {
    carpet: {},
    rolled: { taps: ['moveBtn'] },
    'no dice': {
      given: (player) => void Object.assign(snakesRules.stateOf(player), { regular: 0, expiring: 0 }),
      taps: ['//personalOffer//closeBtn'],
      sees: 'letsGoBtn',
      closes: ['letsGoBtn'],
    },
    'all carpets': { opens: showMap, sees: 'playNowBtn', closes: ['closeBtn'] },
    'next carpet': {
      given: (player) => void (snakesRules.stateOf(player).position = 0),
      opens: showMap,
      sees: 'playNowBtn',
      closes: ['closeBtn'],
    },
    'dice have come': { opens: (host) => host.show(MovesReceivedPopup, movesReceived), sees: 'openBoardBtn', closes: ['laterBtn'] },
    'pockets full': { opens: (host) => host.show(SnakesAreYouSurePopup, 10), sees: 'rollNowBtn' },
    parasol: { opens: (host) => host.show(ShieldInfoPopup), sees: 'okBtn', closes: ['okBtn'] },
    'carpet won': {
      opens: (host) => host.show(WinPopup, { kind: 'board', skus: [skuOf(SkuId.COINS, 4_000_000)] }),
      sees: 'collectBtn',
      closes: ['collectBtn'],
    },
    tile: {
      machine: 585,
      given: (player) => switchFor(player, { SnakesV2: false }), // its tile has the same type
      opens: (host) => revealWidget(host, 'SNAKES'),
      sees: '',
      closes: [],
    },
    'festival over': { opens: (host) => host.show(GameOverPopup), sees: 'okBtn', closes: ['okBtn'] },
  },
);
