import { cellsForWilds } from '../../machine/kit/wilds.stand-in.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { netWilds } from './machine.ts';

const [wild, mostInBox, wildsForNet] = [0, 15, 5];
const throwChance = 0.06;
const [leastThrown, mostThrown] = [3, 7];

const boxOf = keptForBet('cat box', () => ({ wilds: 0, isSure: false }));

/** The fuller the box, the more wilds hang in the nets. */
const modeFor = (wilds: number) => Math.min(netWilds.length - 1, Math.floor(wilds / wildsForNet));

const distribution: Deal = (spin) => {
  const box = boxOf(spin);
  box.wilds = Math.max(box.wilds, leastThrown + 1);
  box.isSure = true;
};

export const serverRules: ServerRules = {
  features: {
    wildsDistribution: {
      always: (spin) => {
        if (spin.kind !== 'spin') return;
        const box = boxOf(spin);
        const landed = spin.find(wild).length;
        if (box.wilds >= leastThrown && (box.isSure || (!spin.deal && spin.random.chance(throwChance)))) {
          const free = cellsForWilds(spin);
          const thrown = spin.random.sample(free, Math.min(box.wilds, mostThrown, free.length));
          for (const cell of thrown) spin.change(cell, wild);
          box.wilds -= thrown.length;
        }
        box.isSure = false;
        box.wilds = Math.min(mostInBox, box.wilds + landed);
      },
      tell: (spin) => {
        spin.own['persistentState'] = boxOf.told(spin, ({ wilds }) => ({ wilds }));
        if (spin.state.freeSpins.total) spin.own['guarantiedWilds'] = { value: netWilds[spin.state.freeSpins.mode] };
      },
      deals: {
        collectedWild: (spin) => spin.set('P_2_1', wild),
        distribution,
      },
    },
    // The series is won with the box of the moment, and empties it.
    spinCounter: {
      always: (spin) => {
        const { freeSpins } = spin.state;
        if (spin.kind === 'freeSpin' || !spin.freeSpinsWon || freeSpins.left !== freeSpins.total) return;
        const box = boxOf(spin);
        freeSpins.mode = modeFor(box.wilds);
        box.wilds = 0;
      },
    },
  },
};
