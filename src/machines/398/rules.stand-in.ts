import { iconsOf, payingOf } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { m398 } from './machine.ts';

const { wild } = iconsOf(m398);

export const serverRules: ServerRules = {
  // Five wilds pay more than five of the best symbol.
  pays: Object.fromEntries([wild, ...payingOf(m398)].map((icon, rank) => [icon, [0, 1, 2].map((more) => 0.8 ** rank * 3 ** more)])),
  features: {
    reelsJackpots: {
      deals: {
        wildLine: ({ grid }) => grid.forEach((lines) => (lines[1] = wild)),
        fiveOfAKind: ({ grid }) => grid.forEach((lines) => (lines[1] = 11)),
      },
    },
  },
};
