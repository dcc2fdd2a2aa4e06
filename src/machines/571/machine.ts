import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { featureChoice } from '../../machine/kit/feature-choice.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { rings, toad } from './rings.ts';

const pizza = 12;

/** The player chooses what a toad eats in the free spins. The more it has found, the larger it gets, and the more its food pays. */
export const m571 = machine(571, {
  pictures: { [pizza]: '571-pizza' },
  features: {
    toad,
    ChooseMiniGame: pickBonus({
      name: 'ChooseMiniGame',
      open: true,
      asPrize: true,
      prizes: rings.map(({ spins }, mode) => ({ freeSpins: spins, mode })),
    }),
    freeSpins: freeSpins({ count: 3, chosenIn: 'ChooseMiniGame', modes: [...rings.keys()], seriesMultipliers: [2, 3, 5] }),
    featureChoice: featureChoice({ hero: 'toad' }),
    pizza: externalBonus({ type: 'PizzaCards', icon: pizza }),
    megaWin: megaWin(),
  },
});
