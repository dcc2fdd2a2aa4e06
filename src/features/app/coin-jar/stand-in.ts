import { clock } from '../../../runtime/clock.ts';
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { JarServer } from './server.ts';

const [capacity, fillMs] = [1000, 3_600_000];
export const jarOf = keeps('coinJar', () => ({ since: clock.now() - fillMs / 4 })); // a new player finds some coins in it

const look = ({ since }: { since: number }) => ({
  id: 'daily',
  coins: Math.floor(capacity * Math.min((clock.now() - since) / fillMs, 1)),
  capacity,
  fullAt: since + fillMs,
});

export const jarStandIn = standIn(JarServer, {
  state: (player) => look(jarOf(player)),
  empty(player) {
    const jar = jarOf(player);
    const { coins } = look(jar);
    player.coins += coins;
    jar.since = clock.now();
    return { coins, jar: look(jar) };
  },
});
