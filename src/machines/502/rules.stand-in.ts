import { missionSelector, roseWindow } from '../../bonus/games/wheels/stand-in.ts';
import { climbsFrom } from '../../features/in-machine/power-up/stand-in.ts';
import { keyOf } from '../../machine/answer.ts';
import { tellCoinsByIcon } from '../../machine/kit/coin-grab.stand-in.ts';
import { orFreeSpins } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { bell, chips, reels } from './icons.ts';
import { segment } from './progress-meter.ts';
import { missionRules } from './progress.stand-in.ts';
import { mostIndicators, repeatWinProgressive } from './repeat-win.ts';

const bellChance = 0.02; // for each cell of a free spin
const promised = new WeakSet<ServerSpin>();

/** In bets: the wins that have led to free spins. */
const repeated = kept('repeat win', () => ({ wins: [] as number[] }));
const inCoins = (spin: ServerSpin) => repeated(spin).wins.map((bets) => Math.round(bets * spin.state.bet));

const indexOf = (spin: ServerSpin, cell: string) =>
  spin.grid.flatMap((lines, reel) => lines.flatMap((_, line) => (keyOf({ reel, line }) === cell ? line * reels + reel : [])))[0]!;
/** Wins that lie on no line. */
const tellCombinations = (spin: ServerSpin, cells: readonly string[]): void =>
  cells.forEach((cell) => spin.trigger('SPIN', 'COMBINATION', [{ lineId: 0, positions: [indexOf(spin, cell)] }]));

export const serverRules: ServerRules = {
  opening: { cashIconReelInfos: Object.entries(chips).map(([iconId, bets]) => ({ iconId: Number(iconId), multipliers: [bets] })) },
  bonusGames: [missionSelector, roseWindow],
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    bellRespins: { always: (spin) => tellCoinsByIcon(spin, { bets: chips, jackpots: {} }) },
    missions: missionRules,
    progressMeter: { tell: ({ own }) => void (own['betSegments'] = { [segment]: climbsFrom }) },
    repeatWin: {
      always: (spin) => {
        if (spin.kind === 'spin') repeated(spin).wins = [];
        if (spin.kind !== 'freeSpin') return;
        const plain = spin.find(...spin.rulebook.paying);
        const found = plain.filter((_, i) => spin.random.chance(bellChance) || (i % 6 === 2 && promised.has(spin)));
        for (const cell of found) spin.set(cell, bell);
        spin.pay(sum(repeated(spin).wins) * found.length);
        tellCombinations(spin, found);
      },
      afterWins: (spin) => {
        const { wins } = repeated(spin);
        if (spin.freeSpinsWon === 0 || wins.length === mostIndicators) return;
        wins.push(Math.max(1, sum(spin.lines.map(({ winAmount }) => winAmount)) / spin.state.bet));
        if (spin.kind === 'freeSpin') tellCombinations(spin, spin.special.at(-1)?.positions.slice(0, 1) ?? []);
      },
      tell: (spin) => {
        const wins = inCoins(spin);
        spin.own['repeatWinValues'] = wins;
        spin.progressive(repeatWinProgressive, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: sum(wins) });
      },
      deals: { bells: orFreeSpins({ during: ['freeSpin'] }, (spin) => void promised.add(spin)) },
    },
  },
  icons: { [bell]: 0 },
};
