import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { FirstMinutes } from '../../tools/first-minutes.ts';

test.for([
  { address: '', server: 'ours' },
  { address: 'web.html?edition=guest', server: 'plain' },
  { address: 'phone.html?market=googleplay&login=guest', server: 'ours' },
  { address: 'phone.html?market=googleplay&login=guest&webgl=1', server: 'ours' },
])(
  'a stranger plays, and finds their coins again: /$address, the server is $server',
  async ({ address, server: kind }, { open, server }) => {
    await server.control.extras(kind === 'ours');
    const player = await open(address);
    const walk = new FirstMinutes(player, server);
    const me = await player.me();
    const coinsAfter: Record<string, number> = {};
    for (const { name, take, goal } of walk.steps) {
      await player.until(`until the player ${name}`, take);
      await player.see(goal);
      if (name !== 'wins free spins') await player.until(`for all coins after the player ${name}`, () => walk.showsAllCoins());
      coinsAfter[name] = (await server.control.status(me)).balance;
    }
    expect(coinsAfter['collects the bonus']).toBeGreaterThan(1_000_000);
    expect(coinsAfter['goes home']).not.toBe(coinsAfter['collects the bonus']);
    expect(coinsAfter['comes again']).toBe(coinsAfter['goes home']);
    const { bonuses } = await walk.booked();
    expect({ me: await player.me(), bonuses, faults: player.faults }).toEqual({ me, bonuses: 1, faults: [] });
  },
);
