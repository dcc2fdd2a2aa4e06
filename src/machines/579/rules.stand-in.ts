import { gameRoute } from '../../machine/answer.ts';
import { cellsForWilds } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { superMode } from './character.ts';
import { randomFeaturesName, randomMultiplierFeatureName } from './random-features.ts';
import { itemCoinsType, itemExtraFreeSpinType, itemMultiplierType, pickGame, told } from './scatter-pick.ts';

const spinsBehindDoors = 8;
/** Nothing has landed for them. */
const boughtDoors = ['P_1_1', 'P_2_1', 'P_3_1'];
const wildsChance = { spin: 0.045, freeSpin: 0.4 } as const;
const [fewestWilds, mostWilds] = [2, 6];
const multiplierChance = 0.08; // of the wins
const multipliers = [
  [2, 6],
  [3, 3],
  [5, 1],
] as const;

interface Behind {
  readonly type: string;
  readonly value: number;
}
const behindDoors: readonly (readonly [Behind, number])[] = [
  [{ type: itemCoinsType, value: 3 }, 4],
  [{ type: itemCoinsType, value: 8 }, 1.5],
  [{ type: itemExtraFreeSpinType, value: 3 }, 3],
  [{ type: itemExtraFreeSpinType, value: 6 }, 1],
  [{ type: itemMultiplierType, value: 2 }, 2],
  [{ type: itemMultiplierType, value: 3 }, 0.7],
];

type Draw = 'wilds' | 'multiplier';
const crew = kept('fire crew', () => ({ sure: undefined as Draw | undefined, doors: [] as readonly string[], multiplier: 1 }));

function throwWilds(spin: ServerSpin): void {
  const free = cellsForWilds(spin);
  for (const cell of spin.random.sample(free, spin.random.nextInRange(fewestWilds, mostWilds + 1))) spin.change(cell, spin.rulebook.wild);
  spin.own['randomFeature'] = { type: randomFeaturesName };
}

const openDoor: Deal = (spin) => {
  const mine = crew(spin);
  const { random, state, choice } = spin;
  const picked = Math.min(choice, mine.doors.length - 1);
  const items = mine.doors.map(() => random.weighted(behindDoors));
  const { type, value } = items[picked]!;
  if (type === itemCoinsType) spin.pay(value);
  mine.multiplier = type === itemMultiplierType ? value : 1;
  spin.winFreeSpins(spinsBehindDoors + (type === itemExtraFreeSpinType ? value : 0), type === itemMultiplierType ? superMode : 0);
  const written = items.map((item) => (item.type === itemCoinsType ? { ...item, value: item.value * state.bet } : item));
  spin.own[told] = { itemsPositions: mine.doors, picked, items: written };
};

export const serverRules: ServerRules = {
  features: {
    randomWilds: {
      always: (spin) => {
        const mine = crew(spin);
        if (
          (spin.kind === 'spin' || spin.kind === 'freeSpin') &&
          (mine.sure ? mine.sure === 'wilds' : !spin.deal && spin.random.chance(wildsChance[spin.kind]))
        )
          throwWilds(spin);
        if (mine.sure === 'wilds') mine.sure = undefined;
      },
      deals: { randomWilds: (spin) => void (crew(spin).sure = 'wilds') },
    },
    scatterPick: {
      routes: { [gameRoute(pickGame)]: openDoor },
    },
    superMultiplier: {
      always: (spin) => {
        if (spin.state.bonus !== gameRoute(pickGame)) return;
        crew(spin).doors = spin.special.find(({ combinationType }) => combinationType === 'MiniGameTrigger')?.positions ?? boughtDoors;
      },
      afterWins: (spin) => {
        const { multiplier } = crew(spin);
        if (spin.kind === 'freeSpin' && spin.state.freeSpins.mode === superMode) spin.multiplyLines(() => multiplier);
      },
      tell: (spin) => {
        const { bonus, freeSpins } = spin.state;
        if (bonus === gameRoute(pickGame)) spin.own[told] = { itemsPositions: crew(spin).doors };
        if (freeSpins.total && freeSpins.mode === superMode) spin.own['superMultiplier'] = crew(spin).multiplier;
      },
    },
    randomMultiplier: {
      afterWins: (spin) => {
        const mine = crew(spin);
        const isSure = mine.sure === 'multiplier';
        if (isSure) mine.sure = undefined;
        if (
          spin.kind === 'bonus' ||
          spin.own['randomFeature'] ||
          !spin.lines.length ||
          !(isSure || (!spin.deal && spin.random.chance(multiplierChance)))
        )
          return;
        spin.multiply(spin.random.weighted(multipliers));
        spin.own['randomFeature'] = { type: randomMultiplierFeatureName };
      },
      deals: {
        randomMultiplier: (spin) => {
          spin.rulebook.deals['win']!(spin);
          crew(spin).sure = 'multiplier';
        },
      },
    },
  },
};
