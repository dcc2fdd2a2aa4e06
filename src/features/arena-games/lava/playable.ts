import { range } from '../../../runtime/numbers.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { type ArenaGame, explained } from '../../../tests/arena-game.ts';
import { openArena as openLava } from './arena.ts';
import lavaScenes from './lava.scene.ts';
import { LavaServer } from './server.ts';
import { joinsRace, lavaRaceOf, lavaStandIn } from './stand-in.ts';

export default {
  'lava race': {
    modules: [],
    standIns: [lavaStandIn],
    scenes: lavaScenes,
    won(player) {
      switchFor(player, { Lava: true });
      joinsRace(player);
    },
    opens: explained('lava-arena', ({ session }) => openLava(session, false)),
    things(_, server) {
      const [status, bet] = server.change((player) => [lavaRaceOf(player).status, usualBet(player)]);
      const tenSpins = async () => range(10).forEach(() => server.spin({ bet: 2 * bet, win: 3 * bet }));
      return status === 'RACING' ? [{ name: 'ten spins', tap: tenSpins }] : [];
    },
    moves: /^ten spins$/,
    stays: /sceneJoin@/,
    plays: LavaServer.finishChallenge.path,
    isOver: (player) => lavaRaceOf(player).status === 'OPEN',
    almostWon: { given: (player) => void Object.assign(lavaRaceOf(player), { stone: 6, status: 'FINISHED' }), move: /#collectBtn$/ },
  },
} satisfies Record<string, ArenaGame>;
