import { kept } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { lamp, series } from './lanterns.ts';
import { m441 } from './machine.ts';
import { cart, fakeReels, respinsInTunnel, treasures } from './tunnel.ts';

/** So many of the ranks are lit, beginning with the highest. */
const lit = kept('lit ranks', () => ({ count: 0 }));
const mostLit = 3;
const cartsNeeded = 3;

const highestRank = 5; // among the icons that pay
const litRanksOf = (spin: ServerSpin) => spin.rulebook.paying.slice(highestRank, highestRank + lit(spin).count);
const treasureOf = ({ state }: ServerSpin) => (series[state.freeSpins.mode] ?? series[0]).treasure;

/** For three, four, five and more of them anywhere, the rarest treasure first. */
const worthOf = (rank: number) => [1, 2, 4, 7, 11].map((bets) => (bets * 4) / 1.9 ** rank);

export const serverRules: ServerRules = {
  icons: { [cart]: shareFor(cartsNeeded, m441), [lamp]: 0 },
  features: {
    litRanks: {
      always: (spin) => {
        if (spin.kind === 'spin') lit(spin).count = 0;
        if (spin.kind !== 'freeSpin') return;
        for (const cell of spin.find(...litRanksOf(spin))) spin.set(cell, treasureOf(spin));
        lit(spin).count = Math.min(lit(spin).count + 1, mostLit);
      },
      tell: (spin) => {
        if (!spin.state.freeSpins.total) return;
        const values = Object.fromEntries(litRanksOf(spin).map((rank) => [rank, lamp]));
        spin.states.push({ featureType: 'ICON_REPLACEMENT', featureId: 0, values });
        spin.own['bonusGameInfo'] = { iconId: treasureOf(spin) };
      },
    },
    treasureTunnel: {
      scatterPays: Object.fromEntries(treasures.map((icon, rank) => [icon, worthOf(rank)])),
      always: (spin) => {
        if (!spin.gathered(cart, cartsNeeded).length) return;
        spin.state.respins = { left: respinsInTunnel, total: respinsInTunnel, route: 'reSpin' };
      },
      deals: { treasureTunnel: (spin) => spin.put(cart, cartsNeeded) },
      routes: {
        reSpin: ({ grid, random }) =>
          grid.forEach((lines, reel) => {
            const strip = fakeReels[reel % fakeReels.length]!;
            const stop = random.next(strip.length);
            lines.forEach((_, line) => (lines[line] = strip[(stop + line) % strip.length]!));
          }),
      },
    },
  },
};
