import { clock } from '../../src/runtime/clock.ts';
import { int } from '../../src/runtime/record.ts';
import { get, post, server } from '../../src/runtime/server.ts';
import { keeps, type Player } from '../../src/stand-in/player.ts';
import { standIn } from '../../src/stand-in/stand-in.ts';

/** The smallest service that reads and pays, for tests of the way to the server: a coin every minute. */
export const AllowanceServer = server('stage_data:allowance', {
  state: get('allowance/state', {}, { coins: int }),
  take: post('allowance/take', {}, { coins: int }),
});

const allowanceOf = keeps('allowance', () => ({ since: clock.now() - 250 * 60_000 }));
const state = (player: Player) => ({ coins: Math.floor((clock.now() - allowanceOf(player).since) / 60_000) });

export const allowanceStandIn = standIn(AllowanceServer, {
  state,
  take(player) {
    const { coins } = state(player);
    player.coins += coins;
    allowanceOf(player).since = clock.now();
    return { coins };
  },
});
