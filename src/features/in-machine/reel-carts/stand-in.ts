import { wildsOf } from '../../../machine/machine.ts';
import { ReelsDealt } from '../../../machine/stand-in/server-spin.ts';
import type { Random } from '../../../runtime/random.ts';
import { hears } from '../../../stand-in/events.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { cartsServer, CartsUpdated } from './server.ts';

const machine = 698;
const count = 5;
/** What a cart's content pays, in bets, by its type. Few carts are loaded: all of them give back less than 3 in 100. */
const pays = [0, 0.3, 1, 3];
const loads = [0.92, 0.975, 0.995, 1];

export const cartsOf = keeps('reelCarts', () => ({ carts: [0, 1, 0, 2, 0] }));
const nextCart = (random: Random) => {
  const chance = random.next(1000) / 1000;
  return loads.findIndex((upTo) => chance < upTo);
};

/** A wild empties the cart above it. Then all roll on by one reel. */
hears(ReelsDealt, (player: Player, spin) => {
  if (spin.edition !== machine || !spin.turnsReels) return;
  const kept = cartsOf(player);
  const wilds = wildsOf(spin.rulebook.machine);
  const reels = kept.carts.flatMap((type, reel) => (type > 0 && spin.grid[reel]?.some((icon) => wilds.includes(icon)) ? reel : []));
  for (const reel of reels) spin.pay(pays[kept.carts[reel]!]!);
  const left = kept.carts.map((type, reel) => (reels.includes(reel) ? 0 : type));
  kept.carts = [nextCart(spin.random), ...left.slice(0, count - 1)];
  tell(player, CartsUpdated, { gameId: machine, mode: 'ACTIVE', carts: kept.carts, reels }, { confirm: false });
});

export const cartsStandIn = standIn(cartsServer(machine), { getCarts: (player) => ({ mode: 'ACTIVE', carts: cartsOf(player).carts }) });
