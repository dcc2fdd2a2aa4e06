import { balloons } from '../../bonus/games/calls/stand-in.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { m467 } from './machine.ts';
import { cob, fewestCobs } from './popping.ts';

/** In bets for seven cobs, eight and so on. */
const pays = [4, 6, 10, 16, 30, 60, 150, 400, 1000];

const lay =
  (count: number): Deal =>
  ({ grid, random }) => {
    const all = grid.flatMap((lines, reel) => lines.map((_, line) => [reel, line] as const));
    for (const [reel, line] of random.sample(all, count)) grid[reel]![line] = cob;
  };

export const serverRules: ServerRules = {
  bonusGames: [balloons],
  features: {
    popping: {
      icons: { [cob]: shareFor(fewestCobs, m467) },
      scatterPays: { [cob]: [...Array<number>(fewestCobs - 3).fill(0), ...pays] },
      deals: { popping: lay(fewestCobs), almostPopping: lay(fewestCobs - 1) },
    },
  },
};
