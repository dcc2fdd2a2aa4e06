import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { instead, swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { iconsByFeatureState, lamp, lightBy, litRanks, series } from './lanterns.ts';
import { cart, fakeReels, rock, treasureTunnel, treasures } from './tunnel.ts';

/** Three carts roll into a tunnel full of treasure. In free spins, more and more ranks light up as the treasure that was chosen. */
export const m441 = machine(441, {
  pictures: {
    [cart]: '441-cart',
    [lamp]: '441-lamp',
    [rock]: '441-rock',
    ...Object.fromEntries(treasures.map((icon, i) => [icon, `441-treasure-${i}`])),
  },
  strips: [
    instead(fakeReels, { when: ({ next }) => next === 'respin' }),
    swapped(iconsByFeatureState, { when: ({ next }) => next === 'freeSpin' }),
    swapped(lightBy, { when: ({ next }) => next === 'freeSpin' }),
  ],
  opening: [
    (icons, spin) => {
      const lit = iconsByFeatureState(spin);
      return spin.next === 'freeSpin' ? icons.map((lines) => lines.map((icon) => lit[icon] ?? icon)) : icons;
    },
  ],
  features: {
    freeSpins: freeSpins({ count: 3, modes: [...series.keys()], chosenIn: 'lanternChoice', start: false }),
    lanternChoice: pickBonus({
      name: 'lanternChoice',
      prizes: series.map(({ freeSpins }, mode) => ({ freeSpins, mode })),
      open: true,
      icons: series.map(({ treasure }) => treasure),
      asPrize: true,
    }),
    litRanks,
    treasureTunnel,
    respinCounter,
    megaWin: megaWin(),
  },
});
