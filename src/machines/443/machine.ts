import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { roamingWilds } from '../../machine/kit/sticky-wilds.ts';
import { randomWilds } from '../../machine/kit/wilds.ts';
import { machine } from '../../machine/machine.ts';
import { double, fullscreens, rolling, shakes, shaking, triple, wild } from './berries.ts';

const leaves = [8, 9, 10, 11];

/** A bear knows two good places for blueberries: in the bushes they fall, on the hills they roll on from spin to spin. */
export const m443 = machine(443, {
  pictures: { [double]: '443-double-wild', [triple]: '443-triple-wild' },
  features: {
    shakes,
    randomWilds: randomWilds([2, 4], [0, 0]),
    roamingWilds: roamingWilds({
      modes: [rolling],
      count: 3,
      multipliers: { [double]: 2, [triple]: 3 },
      beneath: { [wild]: leaves, [double]: leaves, [triple]: leaves },
      startSound: 'berries_roll',
      stopSound: 'berries_rest',
    }),
    places: pickBonus({
      name: 'places',
      open: true,
      asPrize: true,
      prizes: [shaking, rolling].map((mode) => ({ freeSpins: 8, mode })),
      icons: [wild, triple],
    }),
    freeSpins: freeSpins({ count: 4, chosenIn: 'places', modes: [shaking, rolling] }),
    fullscreens,
    megaWin: megaWin(),
  },
  sounds: { berries_roll: 'spin', berries_rest: 'reel-stop-4' },
});
