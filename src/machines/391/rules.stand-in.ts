import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { link } from '../../machine/wire/config-triggers.ts';
import { betRanges, multipliers } from './bet-range-multiplier.ts';

const [ofJackpot, ofRange] = [(jackpot: number) => 100 + jackpot, (range: number) => 200 + range]; // checkpoints
const configTriggers = [
  ...multipliers.map((_, jackpot) => link('PROGRESSIVE_FEATURE', jackpot, 'CHECKPOINT', ofJackpot(jackpot))),
  ...betRanges.map((_, i) => link('TOTAL_BET_RANGE', i + 1, 'CHECKPOINT', ofRange(i + 1))),
  ...multipliers.flatMap((values, jackpot) =>
    values.flatMap((value, i) =>
      [ofJackpot(jackpot), ofRange(i + 1)].map((checkpoint) => link('CHECKPOINT', checkpoint, 'MULTIPLIER', 10 * (jackpot + 1) + i, value)),
    ),
  ),
];

export const serverRules: ServerRules = {
  opening: { configTriggers, betRanges },
  features: {
    tokens: {
      icons: { 13: 0.02 },
      deals: { flyCoins: ({ grid }) => [0, 2, 4].forEach((reel) => (grid[reel]![reel % 3] = 13)) },
    },
  },
};
