import { BonusGameServer } from '../../../bonus/api.ts';
import { heldBonusGames } from '../../../bonus/games.stand-in.ts';
import { bonusGameStandIn } from '../../../bonus/stand-in.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { ArenaGame } from '../../../tests/arena-game.ts';
import fairScenes from './hit-game.scene.ts';
import { hitGame } from './module.ts';
import { holdHitGame } from './stand-in.ts';

export default {
  'hit game': {
    modules: [hitGame],
    standIns: [bonusGameStandIn],
    scenes: fairScenes,
    won(player) {
      switchFor(player, { HitGame: true });
      holdHitGame(player);
    },
    moves: /#hitBtn$/,
    plays: BonusGameServer.play.path,
    isOver: (player) => heldBonusGames(player).length === 0,
  },
} satisfies Record<string, ArenaGame>;
